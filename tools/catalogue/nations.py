"""The 52 nations."""

LANGUAGES = ("en", "de", "es", "fr", "it", "pt", "ru")

# id | code | language of its people's names | complexion (see people.py) | strength | at home: colour of the shirt,
# second colour, shorts and pattern | the same away
NATIONS = """
  1 | ESP | Spanish          | south  | 87 | red yellow navy Plain     | white red white Plain
  2 | FRA | French           | mixed  | 88 | navy red white Plain      | white navy navy Plain
 72 | GER | German           | north  | 86 | white black black Sash    | crimson white white Plain
104 | ENG | English          | mixed  | 87 | white navy navy Plain     | red white white Plain
105 | ITA | Italian          | south  | 84 | blue white white Plain    | white blue blue Plain
106 | POR | Portuguese       | south  | 86 | crimson green green Plain | white green white Hoops
107 | NED | Dutch            | mixed  | 85 | orange black white Plain  | sky white navy Halves
108 | BEL | Dutch            | mixed  | 83 | crimson yellow black Sash | cream black black Sleeves
109 | CRO | South Slavic     | south  | 83 | navy sky navy Plain       | white red white Stripes
110 | DEN | Scandinavian     | north  | 81 | red white white Plain     | white red red Plain
111 | SUI | German           | mixed  | 81 | red white red Plain       | white red white Sleeves
112 | SRB | South Slavic     | south  | 78 | crimson white blue Plain  | white crimson white Plain
113 | POL | Polish           | north  | 78 | white red red Plain       | red white white Plain
114 | UKR | Ukrainian        | north  | 77 | yellow blue blue Plain    | blue yellow yellow Plain
115 | TUR | Turkish          | south  | 79 | red white white Sash      | white red red Plain
116 | AUT | German           | north  | 79 | red white white Sleeves   | mint black black Plain
117 | CZE | Czech            | north  | 77 | red blue white Plain      | white blue white Sash
118 | SWE | Scandinavian     | north  | 78 | yellow blue blue Plain    | navy yellow white Plain
119 | HUN | Hungarian        | north  | 76 | crimson white white Plain | white green white Sleeves
120 | SCO | Scottish         | north  | 76 | navy white white Plain    | pink navy navy Plain
121 | NOR | Scandinavian     | north  | 79 | red white white Sleeves   | white navy navy Plain
122 | SVK | Czech            | north  | 76 | blue white white Plain    | white blue blue Plain
123 | GRE | Greek            | south  | 77 | white blue white Plain    | blue white blue Plain
124 | ROU | Romanian         | south  | 75 | yellow red yellow Plain   | red yellow red Plain
125 | ARG | Latin American   | latin  | 88 | sky white black Stripes   | navy sky navy Plain
126 | BRA | Brazilian        | latin  | 88 | yellow green blue Plain   | blue white white Plain
127 | URU | Latin American   | latin  | 83 | sky white black Plain     | crimson white black Plain
128 | COL | Latin American   | latin  | 82 | yellow navy navy Plain    | navy yellow navy Plain
129 | MEX | Latin American   | latin  | 78 | forest white white Plain  | white wine wine Plain
130 | USA | English          | mixed  | 78 | white red navy Hoops      | navy sky navy Plain
131 | ECU | Latin American   | tan    | 78 | yellow blue blue Plain    | blue yellow white Plain
132 | CAN | English          | mixed  | 76 | red white red Plain       | white red white Halves
133 | CHI | Latin American   | latin  | 77 | red white blue Plain      | white red white Plain
134 | PER | Latin American   | tan    | 76 | white red white Sash      | red white red Sash
135 | PAR | Latin American   | latin  | 75 | white red blue Stripes    | blue white blue Plain
136 | VEN | Latin American   | latin  | 74 | wine white wine Plain     | white wine white Plain
137 | BOL | Latin American   | tan    | 69 | green white white Plain   | white green white Plain
138 | PAN | Latin American   | tan    | 71 | red white white Plain     | white blue blue Plain
139 | CRC | Latin American   | latin  | 73 | red blue blue Plain       | white blue white Sleeves
140 | JAM | English          | dark   | 70 | yellow green black Plain  | forest yellow green Plain
141 | MAR | Arabic           | desert | 82 | crimson green green Plain | white green white Plain
142 | JPN | Japanese         | east   | 80 | blue white white Plain    | white blue blue Plain
143 | SEN | African French   | dark   | 80 | white green white Plain   | forest yellow green Plain
144 | KOR | Korean           | east   | 79 | red black black Plain     | white black white Plain
145 | AUS | English          | mixed  | 76 | yellow green green Plain  | navy yellow navy Plain
146 | NGA | West African     | dark   | 78 | green white green Sleeves | white green white Plain
147 | GHA | West African     | dark   | 76 | white black white Plain   | crimson yellow green Plain
148 | CMR | African French   | dark   | 76 | green red red Plain       | yellow green yellow Plain
149 | TUN | Arabic           | desert | 75 | white red white Plain     | red white red Plain
150 | ALG | Arabic           | desert | 77 | white green white Sleeves | green white green Plain
151 | QAT | Arabic           | desert | 73 | wine white wine Plain     | white wine white Plain
152 | RSA | Southern African | dark   | 74 | yellow green green Plain  | forest white white Plain
"""

# The nations' names, in the order of LANGUAGES.
NATION_NAMES = """
ESP | Spain, Spanien, España, Espagne, Spagna, Espanha, Испания
FRA | France, Frankreich, Francia, France, Francia, França, Франция
GER | Germany, Deutschland, Alemania, Allemagne, Germania, Alemanha, Германия
ENG | England, England, Inglaterra, Angleterre, Inghilterra, Inglaterra, Англия
ITA | Italy, Italien, Italia, Italie, Italia, Itália, Италия
POR | Portugal, Portugal, Portugal, Portugal, Portogallo, Portugal, Португалия
NED | Netherlands, Niederlande, Países Bajos, Pays-Bas, Paesi Bassi, Holanda, Нидерланды
BEL | Belgium, Belgien, Bélgica, Belgique, Belgio, Bélgica, Бельгия
CRO | Croatia, Kroatien, Croacia, Croatie, Croazia, Croácia, Хорватия
DEN | Denmark, Dänemark, Dinamarca, Danemark, Danimarca, Dinamarca, Дания
SUI | Switzerland, Schweiz, Suiza, Suisse, Svizzera, Suíça, Швейцария
SRB | Serbia, Serbien, Serbia, Serbie, Serbia, Sérvia, Сербия
POL | Poland, Polen, Polonia, Pologne, Polonia, Polônia, Польша
UKR | Ukraine, Ukraine, Ucrania, Ukraine, Ucraina, Ucrânia, Украина
TUR | Turkey, Türkei, Turquía, Turquie, Turchia, Turquia, Турция
AUT | Austria, Österreich, Austria, Autriche, Austria, Áustria, Австрия
CZE | Czechia, Tschechien, Chequia, Tchéquie, Cechia, Tchéquia, Чехия
SWE | Sweden, Schweden, Suecia, Suède, Svezia, Suécia, Швеция
HUN | Hungary, Ungarn, Hungría, Hongrie, Ungheria, Hungria, Венгрия
SCO | Scotland, Schottland, Escocia, Écosse, Scozia, Escócia, Шотландия
NOR | Norway, Norwegen, Noruega, Norvège, Norvegia, Noruega, Норвегия
SVK | Slovakia, Slowakei, Eslovaquia, Slovaquie, Slovacchia, Eslováquia, Словакия
GRE | Greece, Griechenland, Grecia, Grèce, Grecia, Grécia, Греция
ROU | Romania, Rumänien, Rumanía, Roumanie, Romania, Romênia, Румыния
ARG | Argentina, Argentinien, Argentina, Argentine, Argentina, Argentina, Аргентина
BRA | Brazil, Brasilien, Brasil, Brésil, Brasile, Brasil, Бразилия
URU | Uruguay, Uruguay, Uruguay, Uruguay, Uruguay, Uruguai, Уругвай
COL | Colombia, Kolumbien, Colombia, Colombie, Colombia, Colômbia, Колумбия
MEX | Mexico, Mexiko, México, Mexique, Messico, México, Мексика
USA | USA, USA, EE. UU., États-Unis, Stati Uniti, EUA, США
ECU | Ecuador, Ecuador, Ecuador, Équateur, Ecuador, Equador, Эквадор
CAN | Canada, Kanada, Canadá, Canada, Canada, Canadá, Канада
CHI | Chile, Chile, Chile, Chili, Cile, Chile, Чили
PER | Peru, Peru, Perú, Pérou, Perù, Peru, Перу
PAR | Paraguay, Paraguay, Paraguay, Paraguay, Paraguay, Paraguai, Парагвай
VEN | Venezuela, Venezuela, Venezuela, Venezuela, Venezuela, Venezuela, Венесуэла
BOL | Bolivia, Bolivien, Bolivia, Bolivie, Bolivia, Bolívia, Боливия
PAN | Panama, Panama, Panamá, Panama, Panama, Panamá, Панама
CRC | Costa Rica, Costa Rica, Costa Rica, Costa Rica, Costa Rica, Costa Rica, Коста-Рика
JAM | Jamaica, Jamaika, Jamaica, Jamaïque, Giamaica, Jamaica, Ямайка
MAR | Morocco, Marokko, Marruecos, Maroc, Marocco, Marrocos, Марокко
JPN | Japan, Japan, Japón, Japon, Giappone, Japão, Япония
SEN | Senegal, Senegal, Senegal, Sénégal, Senegal, Senegal, Сенегал
KOR | South Korea, Südkorea, Corea del Sur, Corée du Sud, Corea del Sud, Coreia do Sul, Южная Корея
AUS | Australia, Australien, Australia, Australie, Australia, Austrália, Австралия
NGA | Nigeria, Nigeria, Nigeria, Nigeria, Nigeria, Nigéria, Нигерия
GHA | Ghana, Ghana, Ghana, Ghana, Ghana, Gana, Гана
CMR | Cameroon, Kamerun, Camerún, Cameroun, Camerun, Camarões, Камерун
TUN | Tunisia, Tunesien, Túnez, Tunisie, Tunisia, Tunísia, Тунис
ALG | Algeria, Algerien, Argelia, Algérie, Algeria, Argélia, Алжир
QAT | Qatar, Katar, Catar, Qatar, Qatar, Catar, Катар
RSA | South Africa, Südafrika, Sudáfrica, Afrique du Sud, Sudafrica, África do Sul, ЮАР
"""
