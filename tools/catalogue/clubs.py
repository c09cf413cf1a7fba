"""The hundred clubs. Their ids determine their league: see plan.py."""

# id | name | short name | three letters for the score display | country | two colours of the shirt, and one for the
# shorts and the crest's charge | pattern of the shirt | field and charge of the crest. Leave the last column empty to
# keep your own picture content/pictures/crests/ID.svg
CLUBS = """
  3 | Ferrywick Albion      | Ferrywick    | FER | ENG | blue white navy      | Halves  | halves swallow
  4 | Real Valdoria         | Valdoria     | VAL | ESP | white violet amber   | Plain   | plain crown
  5 | Ravenport Athletic    | Ravenport    | RAV | ENG | red white black      | Sleeves | chief ship
  6 | TSV Falkenbrück       | Falkenbrück  | FAL | GER | black yellow white   | Sleeves | sides eagle
  7 | Virtus Castelbruno    | Castelbruno  | CAS | ITA | black blue white     | Stripes | stripes tower
  8 | Olympique Valcendre   | Valcendre    | OVC | FRA | navy red white       | Sash    | sash lily
  9 | Thornhaven United     | Thornhaven   | THO | ENG | sky white wine       | Plain   | rays rose
 10 | EC Porto Dourado      | Porto Dourado| PDO | BRA | yellow green blue    | Hoops   | base palm
 11 | Club Río Celeste      | Río Celeste  | RCE | ARG | sky white black      | Stripes | stripes sun
 12 | Hoshimori FC          | Hoshimori    | HOS | JPN | crimson black white  | Plain   | plain blossom
 13 | Najmat Tazmar         | Tazmar       | TAZ | MAR | green white red      | Plain   | chief stars
 14 | Atlético Serranova    | Serranova    | SER | ESP | red white blue       | Stripes | chief mountain
 15 | SV Noorderkade        | Noorderkade  | NOO | NED | white red black      | Sash    | slant windmill
 16 | Desportivo Vilamonte  | Vilamonte    | VIL | POR | green white black    | Hoops   | hoops lion
 17 | CD Puertomar          | Puertomar    | PUE | ESP | blue white red       | Stripes | base anchor
 18 | Stade Clairevigne     | Clairevigne  | CLA | FRA | wine sky white       | Plain   | quarters leaf
 19 | Blackmere Rovers      | Blackmere    | BLA | ENG | black white red      | Halves  | halves wolf
 20 | AA Montanha Azul      | Montanha Azul| MAZ | BRA | blue white black     | Plain   | chief mountain
 21 | Deportivo Tierra Roja | Tierra Roja  | TRO | MEX | crimson amber white  | Sash    | sash eagle
 22 | Haneulsan FC          | Haneulsan    | HAN | KOR | sky navy white       | Halves  | chevron comet
 23 | ASC Baobab Rouge      | Baobab Rouge | BAO | SEN | red green yellow     | Plain   | plain tree
 24 | Aurora Portovento     | Portovento   | POV | ITA | sky white amber      | Plain   | rays ship
 25 | FC Silberhafen        | Silberhafen  | SIL | GER | silver navy white    | Plain   | sides anchor
 26 | Royal Brugwater       | Brugwater    | BRU | BEL | violet white amber   | Plain   | chief bridge
 27 | Denizkale SK          | Denizkale    | DNZ | TUR | teal white orange    | Halves  | quarters tower
 28 | FC Molenkade          | Molenkade    | MOL | NED | orange black white   | Sleeves | plain windmill
 29 | US Valdorata          | Valdorata    | VDO | ITA | amber wine white     | Halves  | halves wheat
 30 | Pampero Juniors       | Pampero      | PAM | ARG | navy amber white     | Hoops   | chevron horse
 31 | Lakeshore Comets      | Lakeshore    | LAK | USA | navy orange white    | Sleeves | slant comet
 32 | Southern Reef FC      | Southern Reef| SRE | AUS | teal yellow navy     | Sash    | base shark
 33 | Palm Delta United     | Palm Delta   | PAL | NGA | green white lime     | Sleeves | sides palm
 34 | Glenmorrow Thistle    | Glenmorrow   | GLE | SCO | forest navy white    | Hoops   | cross horn
 35 | NK Jadrograd          | Jadrograd    | JAD | CRO | blue white sky       | Hoops   | hoops trident
 36 | SK Alpenfeld          | Alpenfeld    | ALP | AUT | white green black    | Sleeves | base mountain
 37 | Sokil Stepograd       | Stepograd    | STE | UKR | yellow blue white    | Plain   | halves wheat
 38 | FC Bergsee            | Bergsee      | BER | SUI | red white black      | Plain   | base bear
 39 | União Ribamonte       | Ribamonte    | RIB | POR | red black white      | Halves  | quarters key
 40 | Deportivo Cafetal     | Cafetal      | CAF | COL | brown cream red      | Sash    | chief bean
 41 | Puerto Gaucho FC      | Puerto Gaucho| PGA | URU | black amber white    | Stripes | stripes horse
 42 | Yukishiro SC          | Yukishiro    | YUK | JPN | white sky navy       | Sleeves | plain snow
 43 | Club Jasmina          | Jasmina      | JAS | TUN | red white yellow     | Hoops   | rays blossom
 44 | Sølvstrand BK         | Sølvstrand   | SOL | DEN | white navy silver    | Hoops   | hoops fish
 45 | Union Eisental        | Eisental     | EIS | GER | red black silver     | Plain   | chief hammers
 46 | Hollowmere Wanderers  | Hollowmere   | HOL | ENG | amber black white    | Plain   | plain wolf
 47 | FK Dunavgrad          | Dunavgrad    | DUN | SRB | navy white red       | Stripes | cross bridge
 48 | Racing Monteluz       | Monteluz     | MLU | ESP | yellow navy white    | Plain   | rays sun
 49 | FK Zlatohora          | Zlatohora    | ZLA | CZE | wine amber white     | Sleeves | slant lion
 50 | EC Mata Verde         | Mata Verde   | MVE | BRA | forest lime white    | Sleeves | sides leaf
 51 | Cóndor Austral        | Austral      | COA | CHI | white blue red       | Plain   | plain eagle
 52 | Kente City FC         | Kente City   | KEN | GHA | orange green black   | Sleeves | quarters crown
 53 | Veldridge FC          | Veldridge    | VEL | RSA | amber forest white   | Sash    | sash lion
 54 | Björkhamn IF          | Björkhamn    | BJO | SWE | blue yellow white    | Sleeves | cross leaf
 55 | Tiszavár SE           | Tiszavár     | TIS | HUN | violet white black   | Sleeves | stripes fish
 56 | AO Thalassos          | Thalassos    | THA | GRE | sky white navy       | Hoops   | plain trident
 57 | AS Port-Mirande       | Port-Mirande | PMI | FRA | white teal navy      | Sash    | chief lighthouse
 58 | Orzeł Jasnogród       | Jasnogród    | JAG | POL | white red navy       | Halves  | plain eagle
 59 | Fjordvik IL           | Fjordvik     | FJO | NOR | navy red white       | Plain   | cross ship
 60 | Club Sauce Dorado     | Sauce Dorado | SAU | ARG | green amber white    | Sash    | base tree
 61 | Coyotes Sierra Luna   | Sierra Luna  | SLU | MEX | violet orange white  | Sleeves | sides wolf
 62 | Badaro SC             | Badaro       | BAD | KOR | pink navy white      | Plain   | slant waves
 63 | US Dunes d'Or         | Dunes d'Or   | DDO | ALG | green amber white    | Sash    | base dune
 64 | CS Stejaru Nou        | Stejaru      | STJ | ROU | yellow red navy      | Stripes | chevron leaf
 65 | Calcio Pietrarossa    | Pietrarossa  | PIE | ITA | crimson white black  | Plain   | sides tower
 66 | Saltmarsh Town        | Saltmarsh    | SAL | ENG | teal white black     | Stripes | base swallow
 67 | VfR Sonnenfurt        | Sonnenfurt   | SON | GER | yellow black red     | Hoops   | halves sun
 68 | ŠK Bystrodol          | Bystrodol    | BYS | SVK | sky white red        | Sash    | chevron fish
 69 | Racing Kasteelberg    | Kasteelberg  | KAS | BEL | red yellow black     | Halves  | quarters tower
 70 | Summit Valley SC      | Summit Valley| SUM | USA | forest white sky     | Sleeves | chief pine
 71 | Volcán Andino         | Andino       | AND | ECU | orange navy white    | Sash    | plain flame
 73 | Al Lulua SC           | Al Lulua     | LUL | QAT | wine white silver    | Plain   | rays gem
 74 | Étincelle du Mont     | Étincelle    | ETI | CMR | green yellow red     | Sleeves | sash bolt
 75 | UD Castroluna         | Castroluna   | CLU | ESP | navy silver white    | Sleeves | plain moon
 76 | VV Duinrand           | Duinrand     | DUI | NED | green yellow white   | Plain   | base swallow
 77 | Karadoruk SK          | Karadoruk    | KAR | TUR | black red white      | Hoops   | slant moon
 78 | FC Klitby             | Klitby       | KLI | DEN | yellow blue white    | Plain   | sides lighthouse
 79 | Strathbrae Athletic   | Strathbrae   | STR | SCO | wine white sky       | Sleeves | hoops horn
 80 | SV Donaustern         | Donaustern   | DON | AUT | violet white silver  | Sash    | halves stars
 81 | Sol de Huamara        | Huamara      | HUA | PER | white crimson black  | Sash    | sash sun
 82 | Sportivo Lapachal     | Lapachal     | LAP | PAR | pink white blue      | Stripes | stripes rose
 83 | Wattle Creek FC       | Wattle Creek | WAT | AUS | yellow green white   | Sleeves | cross wheat
 84 | Racing Oued Zahra     | Oued Zahra   | OUE | MAR | orange white black   | Plain   | chief rose
 85 | Académico Montalva    | Montalva     | MTA | POR | black white silver   | Plain   | plain key
 86 | HNK Zlatna Luka       | Zlatna Luka  | ZLU | CRO | amber navy white     | Plain   | chief anchor
 87 | KS Węglowo            | Węglowo      | WEG | POL | black green white    | Stripes | chevron hammers
 88 | Norrlunda FF          | Norrlunda    | NLU | SWE | forest yellow white  | Plain   | base horn
 89 | FC Vertecombe         | Vertecombe   | VER | FRA | green white navy     | Halves  | quarters lily
 90 | SC Murtenalp          | Murtenalp    | MUR | SUI | white black red      | Sleeves | slant bull
 91 | Frostlake FC          | Frostlake    | FRO | CAN | white red sky        | Hoops   | rays snow
 92 | Esmeralda del Valle   | Esmeralda    | ESM | COL | mint forest white    | Plain   | plain gem
 93 | Kazemura FC           | Kazemura     | KAZ | JPN | navy mint white      | Sash    | sash waves
 94 | Harmattan FC          | Harmattan    | HAR | NGA | cream forest orange  | Plain   | base bull
 95 | MFK Hronová           | Hronová      | HRO | SVK | green white red      | Stripes | chief ball
 96 | Isfjell IL            | Isfjell      | ISF | NOR | sky white red        | Halves  | sides mountain
 97 | Pusztaliget FC        | Pusztaliget  | PUS | HUN | red white green      | Sash    | cross horse
 98 | Akrolimni FC          | Akrolimni    | AKR | GRE | blue yellow white    | Stripes | stripes ball
 99 | SK Vlčí Brod          | Vlčí Brod    | VLC | CZE | silver red black     | Plain   | halves wolf
100 | Tucanes de Rioverde   | Rioverde     | RIO | CRC | black yellow red     | Sash    | sides swallow
101 | Altiplano Unido       | Altiplano    | ALT | BOL | lime black white     | Plain   | chevron sun
102 | Protea Bay FC         | Protea Bay   | PRO | RSA | pink green white     | Sleeves | plain rose
103 | Cocoa Coast Stars     | Cocoa Coast  | COC | GHA | brown yellow white   | Hoops   | hoops stars
"""

# Away kits of clubs whose generated away kit looks too similar to the kits of several other teams. The columns are the
# same as for nations: the colours of shirt, pattern and shorts, then the pattern.
AWAY_KITS = {
    3: "crimson white white Sash",
    22: "yellow navy navy Plain",
    25: "black silver silver Plain",
    35: "red white white Sleeves",
    36: "forest white white Sash",
    47: "amber navy navy Sleeves",
    57: "navy teal teal Sash",
    98: "yellow blue blue Sleeves",
}

# Clubs whose footballers have fixed names, in the order of SQUAD in plan.py. All others get random names.
SQUADS = {
    3: "Barney Greenhalgh, Ashton Coldwell, Reece Netherton, Leon Cartmell, Dexter Woolcott, Spencer Calloway, "
    "Can Denizaltı, Jasper Stannard, Callum Kingsnorth, Gareth Bramwell, Toby Merriweather",
}
