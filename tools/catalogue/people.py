"""First and last names by language, and what people look like."""

# First names / last names. Don't add the name of a known footballer.
NAMES = {
    "English": """
        Alfie Ashton Barney Callum Darnell Declan Dexter Elliot Felix Finley Gareth Harvey Jasper Jerome Kieran Leon
        Lloyd Marlon Miles Nathan Oscar Quentin Reece Rowan Spencer Toby Travis Warren /
        Ashdown Barrowby Birchall Blackthorn Bramwell Brockley Calloway Cartmell Coldwell Copperwaite Dunmore
        Eastwick Fairbrook Farrowdale Garside Greenhalgh Hallowell Harcastle Hawksworth Hollins Kingsnorth Lockwood
        Marchbank Merriweather Millward Netherton Oakshott Pemberly Quarrington Ravenscroft Redfern Rushworth
        Shawcliffe Silverdale Stannard Tenbury Thackeray Underhill Wetherall Winslade Woolcott Yarrow""",
    "Scottish": """
        Alasdair Angus Blair Callan Craig Duncan Ewan Fergus Fraser Gregor Hamish Iain Keir Lachlan Lewis Malcolm
        Murdo Rory Ross Struan /
        Abernethy Auchterlonie Balfour Kilbrandon Carmichael Colquhoun Dalgarno Drummond Farquhar Galbraith
        Gilchrist Invernairn Kinnaird Lockhart MacAskill MacCorran MacIlwraith MacPhail MacQuarrie Muirhead Ogilvie
        Pitcairn Strathearn Urquhart""",
    "German": """
        Adrian Bastian Benno Clemens Dominik Emil Fabian Florian Hannes Henrik Jannik Jonas Julius Kilian Konrad
        Lennart Linus Magnus Matthis Moritz Niklas Oskar Raphael Ruben Simon Tobias Valentin Vincent /
        Achterberg Altenburger Bachstein Birkenfeld Brandhuber Dornbusch Ebersbach Eichinger Falkenhorst Felsner
        Gerstenkorn Grünwald Haselbach Hohenfels Kaltenbrunn Kirschbaum Kornhuber Lindenthal Mauerhofer Mühlbacher
        Nachtweih Ostermeier Pfefferle Rabenau Rosskopf Sandhofer Schattauer Silbernagel Sonnleitner Steinhauser
        Tannhofer Uhlenbrock Vogelsang Wacholder Weidinger Wiesengrund Windhorst Zirngibl""",
    "French": """
        Achille Adrien Aurélien Basile Bastien Clément Corentin Damien Édouard Étienne Fabrice Florent Gaël Gaspard
        Guillaume Jérémy Léandre Loïc Mathis Maxence Noé Quentin Rémi Sylvain Tanguy Thibaut Yoann /
        Aubertin Beaulieu Belmontet Boisvert Bonnefoy Carpentier Chantereau Charbonnel Clairmont Courtemanche
        Delorme Desroches Duvernay Fauconnier Fontanel Gaillardin Grandclaude Hautefeuille Jolivet Lacaze Lamoureux
        Lavigne Marchandeau Montclar Noirmont Pasquereau Perrichon Poitevin Quillerou Rochefontaine Rousselin
        Sauvageon Tavernier Tourneville Valcourt Verdonnet Villedieu""",
    "Spanish": """
        Adrián Aitor Álvaro Andoni Borja Bruno Dario Eloy Fermín Gonzalo Guillem Hugo Íker Ismael Jaime Joel Julen
        Lucas Marcos Martín Nicolás Óscar Pau Rodrigo Rubén Saúl Unai Víctor /
        Albarracín Almansa Arozamena Barrientos Bellido Cabanillas Campoamor Carrizosa Castellar Cifuentes Escribano
        Fontcuberta Galdeano Garmendia Hinojosa Ibarrondo Jaraíz Lizarraga Lladró Madrigal Montesinos Olivenza Otxoa
        Peñalver Quintanar Rebollar Riquelmar Salvatierra Sepúlveda Solana Tordesillas Ugartemendi Valdecasas
        Villaplana Yuste Zubiaur""",
    "Latin American": """
        Abel Agustín Alexis Ariel Camilo Damián Dante Emiliano Esteban Ezequiel Facundo Fabricio Germán Gastón
        Ignacio Jhon Joaquín Leandro Luciano Mateo Matías Nahuel Ramiro Renzo Santiago Sebastián Tadeo Tobías
        Valentín Yeferson /
        Acebedal Aguirrebeña Altamirano Arancibia Arredondo Ayacuchal Balsameda Barragán Bermejo Bustamante
        Caicedonia Cantillana Carvallo Chumacero Condori Cordobés Echeverry Escarcha Espinosa Farfallán Figueredo
        Gallardete Guarnizo Huamán Iriarte Jaramillo Laguna Lezcano Machuca Mamani Mendizábal Montelindo Narváez
        Ocantos Olmedo Pacheco Palomeque Piedrahita Quispe Restrepo Saavedra Sandoval Tacuarembó Urdaneta Valverán
        Villalobos Yupanqui Zárate""",
    "Italian": """
        Alessio Alvise Andrea Brando Cesare Cristian Davide Diego Elia Emanuele Enea Ettore Fabio Gabriele Giacomo
        Gioele Jacopo Lapo Leonardo Manuel Matteo Nicolò Pietro Raffaele Samuele Tommaso Valerio /
        Altobranco Amatruda Bellandi Boscaro Brunacci Calabianca Campodonico Cantalupo Castagneri Cerasuolo
        Chiaravalle Corvasce Dallagiovanna Fioravanti Forteguerri Galimberti Guidobaldi Lampedusa Lombardini
        Malaspina Marcantoni Montefusco Olivastri Pallavicini Passalacqua Pierangeli Quaranta Roccaforte Santacroce
        Serravalle Tagliaferri Terranova Valsecchi Vivarelli Zanforlin""",
    "Portuguese": """
        Afonso Álvaro Bernardim Daniel Dinis Duarte Filipe Francisco Gil Gonçalo Guilherme Henrique Jaime Leandro
        Lourenço Martim Miguel Nuno Rafael Rodrigo Salvador Simão Tiago Tomás Vasco Xavier /
        Abrantes Alcoforado Almeidinha Arriaga Azeredo Barradas Bragança Cabeceiras Caldeira Carvalhosa Castanheira
        Cordeiro Espinheira Falcoeiro Figueirinha Fontoura Lagoa Lousada Macieira Marinhais Meirinho Montalegre
        Noronha Oliveirinha Palmeirim Pedrosa Queimado Rebelo Sampaio Sobral Taborda Valadares Vasconcelos Vilarinho
        Zagalo""",
    "Brazilian": """
        Anderson Breno Caio Cauê Cícero Davi Diogo Edivaldo Enzo Fabrício Gilmar Heitor Igor Jadson Jonatas Kauan
        Luan Murilo Otávio Raul Renan Ruan Thales Ubirajara Vitor Wallace Wesley Yago /
        Albuquerque Andradina Araçari Bandeira Batistela Belmonte Bittencourt Brandoa Cajueiro Camargo Capixaba
        Cavalcante Damasceno Farias Figueiroa Goulart Itamar Jatobá Lacerda Leopoldino Mangabeira Maranhense
        Monteverde Nogueira Paranhos Peixoto Pitanga Quintela Rezende Sabiá Severino Tabajara Teixeirinha Valadão
        Vilanova Xavante""",
    "Dutch": """
        Bas Bram Cas Daan Diederik Floris Gijs Hidde Jelle Jesse Joost Jorrit Koen Lars Luuk Maarten Mees Niels
        Olivier Pim Ruud Sander Sem Stijn Teun Thijs Tijmen Wout /
        Achterveld Boterbloem Brouwershaven Buitenhuis Claeskens Dijkgraaf Duindam Goossenaerts Groenewoud Haverkamp
        Hazelaar Hoogendijk Kastelein Klaverweide Korenblom Kruidenier Leeuwerik Lindeboom Meulendijk Molenbeek
        Noordermeer Ooievaar Paardekooper Rietveldt Roggeveen Schaapherder Steenbergen Terhorst Uylenburg
        Vandenbosch Vandewiele Verstraeten Vlasblom Waterland Zonneveld""",
    "Scandinavian": """
        Aksel Anders Asbjørn Birk Eirik Elias Emil Frederik Gustav Håkon Halvor Ivar Jeppe Joakim Kasper Lasse Leif
        Ludvig Mads Malthe Nils Oskar Rasmus Sigurd Sixten Sondre Torben Viggo /
        Almkvist Askeland Bjerregaard Björklöf Brattbakk Dalsgård Ekenberg Elvestad Fagerlund Fjeldsøe Grankvist
        Granlien Havnstad Hjelmgren Holmquist Kirkeby Klintberg Kvamme Lindegren Ljungborg Lyngstad Mossberg
        Nordhaug Nygård Østerby Rosenkilde Sandvik Skogheim Solbakke Stenmarken Strandgaard Sundelin Tveitane
        Vestergren Vindheim Wikstrand""",
    "South Slavic": """
        Ante Bojan Borna Branimir Dalibor Damjan Davor Domagoj Dragan Dušan Filip Goran Hrvoje Ivo Jovan Karlo
        Krešimir Lazar Marko Miloš Nebojša Nemanja Ognjen Petar Roko Slaven Stipe Tin Uroš Vuk /
        Antunić Babogredac Barbarić Bjelobrk Bogojević Bukovac Crnogaj Dimitrić Dragojlov Dvornik Glavaš Golubić
        Grabovac Hrastić Ilijevski Jablanović Jasenović Kamenar Kestenović Kovačina Kraljić Lipovac Maručin Medvedec
        Morović Obradin Orlandić Pavlinjak Planinić Radosavac Ružić Šimunac Sokolović Stojčević Tomašić Vidnjak
        Vrbanić Zelenika Živojin""",
    "Polish": """
        Adrian Aleksander Bartosz Błażej Cezary Damian Dawid Dominik Emil Filip Grzegorz Hubert Igor Jacek Jarosław
        Kacper Konrad Maciej Marcel Mateusz Norbert Olaf Patryk Przemysław Radosław Szymon Tomasz Wiktor /
        Bednarz Białogórski Borowiak Brzezicki Czajkowicz Dąbrowiecki Długosz Dobrzycki Gajewicz Głowienka Gołębiak
        Jagodziński Jastrzębiec Jaworzyński Kalinowicz Kaszuba Kłosowicz Krukowiak Lipowicz Malinowiecki Modrzew
        Olszanka Orłowicz Pszczółka Rogalicki Sikorzak Skowroński Sosnowicz Świerczyk Topolnicki Wąsowicz Wilczek
        Wrzosek Zawilski Żurawik""",
    "Ukrainian": """
        Andriy Anton Artem Bohdan Danylo Denys Dmytro Hlib Ihor Illia Ivan Kyrylo Maksym Marko Matviy Mykyta Nazar
        Oleh Orest Ostap Pavlo Roman Stepan Taras Vadym Vitaliy Yaroslav Yehor /
        Bandurko Berezhnyak Bilohir Burlachenko Chornobryv Derevianchuk Dubovenko Halushko Hnatiuk Horobets
        Kalynchuk Kobzarenko Kolosiuk Kovalyshyn Krynychny Lebedenko Lysohir Mohylko Nychyporuk Ohorodnyk Ostrovchuk
        Pasichnyk Polonynko Rybachenko Sadovchuk Snihur Soroka Stepovyk Tykhonchuk Verbytsko Voloshchuk Yavorenko
        Zaporozhko Zhuravlyk""",
    "Turkish": """
        Alp Arda Aydın Baran Barış Batuhan Berkay Bora Can Cem Deniz Doruk Efe Emir Emre Eren Furkan Gökhan Hakan
        Kaan Kerem Koray Mert Onur Ozan Serkan Tuna Umut Yiğit /
        Akbulutlu Akçay Altınbaş Arıkovan Atlıhan Aydınlık Bozdağlı Çamlıca Çelikkol Çınaroğlu Dağdelen Demirkapı
        Denizaltı Elmacı Gökçimen Gümüşhan Güneşli Ilgazlı Kahveci Karabulutlu Karadağlı Kayalıoğlu Kırlangıç
        Koçyiğitler Ormancı Pınarbaşı Sarıçiçek Şahinbey Taşdelenli Toprakçı Uçankuş Yağmurlu Yelkenci Yıldızhan
        Zeytinoğlu""",
    "Czech": """
        Adam Alois Bohumil Bořek Ctibor Dalimil Denis Dušan Filip Hynek Jáchym Jaromír Jonáš Kryštof Kvido Libor
        Ľuboš Marek Matěj Miloslav Oldřich Ondřej Radim Róbert Štefan Šimon Tibor Vojtěch Zbyněk /
        Bezdíček Borovička Brusnica Bystrický Čermáček Dolinský Dubnička Habřina Havranec Holubec Hronský Jablonecký
        Jahodník Javorka Jedlička Kalinák Kamenický Krajíček Kukučka Lipovský Loučka Malinovec Medvídek Mlynárik
        Ořechovský Pastierik Potočný Rákosník Rybníček Skalický Slivka Sokolík Stodola Střízlík Šípek Tichý Topoľský
        Vlčnovský Vrabec Zahradníček Závodský""",
    "Hungarian": """
        Ákos András Attila Balázs Barnabás Bence Botond Csaba Csongor Dénes Domonkos Előd Ferenc Gábor Gergő Huba
        Kornél Kristóf Levente Lóránt Marcell Máté Norbert Olivér Péter Sándor Szabolcs Tamás Vince Zalán /
        Almásdi Bakonyi Barkóczi Berkesi Bodrogközi Csillagh Csukás Darányi Derecskei Erdélyfi Fenyvesi Füredi
        Gyöngyös Halmai Harangozó Hegyalji Hollósi Jászberki Kertészfi Kővágó Kunhegyes Ligetvári Madarász Malomfi
        Mezőfi Nádasdi Nyíregyi Pálfalvi Réthy Sárközi Sólyomfi Somogyvári Széplaki Tölgyesi Udvarhelyi Várkonyfi
        Zöldhegyi""",
    "Greek": """
        Achilleas Alexandros Anestis Apostolos Aris Christos Dimitris Evangelos Fotis Giannis Ilias Iason
        Konstantinos Kyriakos Lefteris Loukas Manolis Minas Nektarios Nikos Orestis Pavlos Petros Spyros Stavros
        Stelios Thanos Vasilis /
        Agrafiotakis Alevras Ampelakis Anemogiannis Armyrakis Chrysafidis Daskalopoulakis Drosinakis Elafonisos
        Evgenakis Faropoulos Galanidis Kalamaris Kapetanidis Karavakis Kastanidis Kerasidis Kyparissis Lagoudakis
        Liakopoulakis Makrygiannakis Melissinos Nerantzis Olympitis Pelagidis Petalas Platanakis Psarakis Rodakis
        Stamatiadis Thalassinos Vounatsis Xenidis Zacharakis""",
    "Romanian": """
        Adrian Alin Andrei Anghel Bogdan Călin Cătălin Ciprian Claudiu Codrin Corneliu Cosmin Costin Dorin Eduard
        Emanoil Gelu Horia Ionuț Iulian Laurențiu Liviu Marius Mihnea Octavian Ovidiu Radu Răzvan Silviu Tudor /
        Agapescu Aldeanu Bărăganu Bradu Brânduș Cărbunaru Căprioru Ciobotaru Codreanca Cornățeanu Dealureanu
        Făgărășanu Fântânaru Ghindaru Izvoranu Lăcustă Luncanu Măgureanu Mestecăneanu Morăraș Oltețeanu Păduraru
        Păstrăvanu Pietrosu Plopeanu Râmniceanu Scorțaru Stânceanu Stejăroiu Trandafiru Ursulescu Văleanu Vrânceanu
        Zimbreanu""",
    "Arabic": """
        Adel Amine Anis Aymen Badr Bilal Chakib Fares Farouk Ghassan Hamza Haroun Hichem Ilyas Imad Jamal Jawad
        Khalil Marwan Mounir Nabil Nadir Nassim Rachid Raouf Rayan Salim Samir Tarek Walid Younes Zakaria /
        Abdelmoula Aït-Oufella Aouragh Bachirou Belghoul Belkhir Benchekara Benhalima Bensouda Berrahou Boukhazra
        Bousfiha Chaabi Cherkaoui Daoudi Darwishi Djellali Elmarzouk Fekhar Gharsalli Guellati Haddaji Harrati
        Jebrane Kaddouri Kettani Lamrani Maalouli Mansouria Meddouri Mokrani Najjari Nasrallah Ouchene Qasemi
        Rahmouni Sabbaghi Sahraoui Taghzouti Tazi Yacoubi Zerrouki""",
    "Japanese": """
        Akihiro Daichi Daisuke Eiji Genki Haruki Hayato Hideo Itsuki Jin Kaito Kazuki Kenta Kohei Makoto Masaru
        Naoki Noboru Ren Riku Ryota Satoru Shinji Shota Sora Taiga Takeru Tomoya Yamato Yosuke /
        Akizuki Amamiya Asakura Ayunose Fujimori Fukamachi Hanazawa Hatakeda Hayasaka Hinomoto Hoshikawa Igarashi
        Isogai Kajiwara Kamishiro Katsuragi Kazahaya Kiriyama Kisaragi Kumagawa Kurosaki Mikazuki Minazuki Mizushima
        Momose Nanase Narumi Onodera Otowa Sakuraba Shiratori Takamine Tokiwa Tsukishima Umehara Wakamori Yukimura""",
    "Korean": """
        Beom-jun Chan-ho Dae-won Do-hyun Dong-min Eun-woo Gi-tae Ha-joon Hae-sung Hyun-woo In-ho Jae-min Ji-hoon
        Jin-seok Joon-young Ki-hyun Kwang-ho Min-ho Min-seo Sang-ho Se-jin Seo-jun Seung-min Si-woo Tae-yang Won-jae
        Woo-bin Yeong-su Yu-jin /
        Bae Ban Byun Chae Cheon Do Eun Eom Gam Geum Ha Heo Ho Hyeon In Jang Jeon Jin Joo Kang Kil Ko Maeng Min Moon
        Namgung No Ok Pyo Seok Seol Sin Tak Uhm Wang Woo Yang Yeom""",
    "African French": """
        Abdoulaye Alassane Alioune Aristide Assane Babacar Bocar Boubacar Célestin Cyrille Demba Djibril Fallou
        Gaston Habib Hervé Issa Jean-Paul Lamine Landry Malick Mamadou Modou Omar Ousmane Patrice Samba Serigne
        Souleymane Thierno Valère Youssou /
        Abanda Atangou Badianou Bassogui Biyongo Casséré Coumbassa Diagnou Diambaye Diattara Djitté Doumbouyé
        Ebongolo Ekambi-Sow Essombali Faloumé Fotsingo Gassamara Guissémo Kamdemou Kébémer Mbarga Mbodjé Mendomo
        Mokouri Ndiolène Ndongala Ngassamo Ngombé Niassou Njikamo Sambaré Sarrouma Seckouba Tchamadé Thiombé Wademba
        Yombi Zambolé""",
    "West African": """
        Abiola Ade Akwasi Ayodele Chidi Chima Chukwudi Dapo Ebo Ekow Emeka Femi Gideon Ifeanyi Jide Kofi Kojo
        Kwabena Kwame Kwesi Nii Nnamdi Obinna Olu Osei Segun Tobi Tunde Uche Yaw Yemi /
        Abankroma Acheamfour Adebowale Adjetey Adomakor Afolashan Agyekumhene Akinwale Amoakohene Anokwuru Ansahene
        Asantewah Awolaja Ayorinde Boaduwa Chukwumaeze Dankwani Ekwunife Eshunaba Ezenwata Fagbenle Gyasiwah
        Ibekwena Ikechukwu Kwartengo Makindele Nkansahene Nwabuezor Obadina Odukoya Ogunbiyi Okonjila Oladunni
        Onwuatu Oparebea Owusuah Sarkodiah Tettehwa Udochi Wiredua""",
    "Southern African": """
        Andile Ayanda Bandile Bongani Deon Duma Ewald Fanie Gerhard Hannes Jabu Kagiso Katlego Lebo Lunga Lwazi
        Mandla Mpho Neo Nkosi Pieter Riaan Sandile Sibusiso Sipho Tebogo Thabo Themba Tumelo Vusi Wandile Zola /
        Bekkersdal Bhekizwe Cebekhulu Dlodlomo Fynbosch Gwalane Hlatshwana Jantjiesen Khuzwayile Kloppersbos
        Lekganyo Mabizela Madondile Makhathinisi Maphosela Masekwameng Mbhelezi Mdlaloseni Mokgathe Molapong
        Mthethwani Ndimande Ngubanela Nkambule Ntuliwe Phirimela Rietfontein Sekhosana Sibanyoni Thwalani Tshabangu
        Vilakazana Vosloobos Witbooisen Xabanisa Zondani""",
}

SKIN = {
    "fair": "#f3c9a5",
    "light": "#e5b088",
    "medium": "#d9a373",
    "tan": "#b87d50",
    "brown": "#8b5735",
    "dark": "#5f3b25",
    "warm": "#e6ba8a",
}

HAIR = {"LightBlonde": "#f6dc84", "DarkBlonde": "#a8702c", "LightBrown": "#7b4b28", "DarkBrown": "#2a1a12"}
BLACK_HAIR = "#17120f"

# Name, position, side, skin, colour of the hair, haircut, beard.
FACES = [
    ("Default", "None", "None", "medium", "DarkBrown", "Short", "Shaved"),
    ("Keeper", "Goalkeeper", "Center", "light", "LightBrown", "Swept aside", "A few days"),
    ("Old keeper", "Goalkeeper", "None", "brown", "DarkBrown", "Bald", "Full"),
    ("Left back", "Defender", "Left", "fair", "DarkBlonde", "Swept aside", "Shaved"),
    ("Stopper", "Defender", "Center", "medium", "DarkBrown", "Cropped", "Full"),
    ("Right back", "Defender", "Right", "tan", "DarkBrown", "Curls", "Shaved"),
    ("Left wing", "Midfielder", "Left", "brown", "DarkBrown", "Crest", "Shaved"),
    ("Playmaker", "Midfielder", "Center", "light", "LightBrown", "Tied up", "Shaved"),
    ("Right wing", "Midfielder", "Right", "dark", "DarkBrown", "Flat top", "Shaved"),
    ("Runner", "Attacker", "Left", "tan", "DarkBrown", "Cropped", "On the chin"),
    ("Star", "Attacker", "Center", "light", "DarkBrown", "Swept aside", "Shaved"),
    ("Sprinter", "Attacker", "Right", "dark", "DarkBrown", "Cropped", "A few days"),
    ("Blond star", "Attacker", "Center", "fair", "LightBlonde", "Long", "Shaved"),
    ("Southern star", "Attacker", "Center", "medium", "DarkBrown", "Short", "A few days"),
    ("Curly star", "Attacker", "Center", "brown", "DarkBrown", "Big and round", "Shaved"),
    ("Tower", "Defender", "Center", "dark", "DarkBrown", "Curls", "Shaved"),
    ("Redhead", "Midfielder", "Center", "fair", "LightBrown", "Short", "Full"),
    ("Eastern star", "Attacker", "Center", "warm", "DarkBrown", "Swept aside", "Shaved"),
    ("Engine", "Midfielder", "Center", "warm", "DarkBrown", "Short", "Shaved"),
    ("Libero", "Defender", "Center", "warm", "DarkBrown", "Tail", "Moustache"),
]

# The relative frequency of skin colours in a nation, by its complexion.
COMPLEXIONS = {
    "north": {"fair": 5, "light": 4, "medium": 1, "dark": 1},
    "south": {"light": 5, "medium": 4, "fair": 1},
    "mixed": {"fair": 3, "light": 3, "medium": 1, "brown": 2, "dark": 2},
    "latin": {"light": 3, "medium": 4, "tan": 3, "brown": 2},
    "tan": {"tan": 5, "brown": 3, "medium": 2},
    "desert": {"tan": 4, "medium": 4, "light": 1, "brown": 1},
    "dark": {"dark": 6, "brown": 4},
    "east": {"warm": 1},
}

# Groups of haircuts for footballers without a face of their own, with their possible colours.
HAIR_GROUPS = {
    "Afro": ["DarkBrown"],
    "Asian": ["DarkBrown"],
    "Bald": ["DarkBrown", "LightBrown"],
    "Basic": list(HAIR),
    "Cop": list(HAIR),
    "Default": list(HAIR),
    "Long": list(HAIR),
    "Varlo": ["DarkBlonde", "LightBrown", "DarkBrown"],
    "Mohawk": ["LightBlonde", "DarkBrown"],
    "Dravik": ["LightBrown", "DarkBrown"],
    "Quelby": ["LightBlonde", "DarkBlonde"],
    "Short": list(HAIR),
    "Spikes": list(HAIR),
    "Square": ["LightBrown", "DarkBrown"],
}
