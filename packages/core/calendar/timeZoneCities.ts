import { plainLetters } from '~/packages/core/languages/plainLetters'
import { knownZone } from './zonedTime'
import { cityInZone } from './zoneName'

export type TimeZoneCity = { city: string; country: string; timeZone: string }

/** By country and zone. Behind a city its other names, which people type as well. */
const rows = `
AD Europe/Andorra Andorra la Vella|AE Asia/Dubai Dubai,Abu Dhabi,Sharjah|AF Asia/Kabul Kabul|AL Europe/Tirane Tirana=Tirane
AM Asia/Yerevan Yerevan|AO Africa/Luanda Luanda|AR America/Argentina/Buenos_Aires Buenos Aires,Rosario|AR America/Argentina/Cordoba Córdoba
AR America/Argentina/Mendoza Mendoza|AT Europe/Vienna Vienna=Wien,Graz,Linz,Salzburg,Innsbruck
AU Australia/Sydney Sydney,Canberra,Newcastle,Wollongong|AU Australia/Melbourne Melbourne,Geelong
AU Australia/Brisbane Brisbane,Gold Coast,Cairns|AU Australia/Perth Perth|AU Australia/Adelaide Adelaide|AU Australia/Darwin Darwin|AU Australia/Hobart Hobart
AZ Asia/Baku Baku|BA Europe/Sarajevo Sarajevo|BD Asia/Dhaka Dhaka,Chittagong|BE Europe/Brussels Brussels=Bruxelles=Brussel,Antwerp=Antwerpen,Ghent=Gent,Bruges=Brugge,Liège
BG Europe/Sofia Sofia,Plovdiv,Varna|BH Asia/Bahrain Manama|BO America/La_Paz La Paz|BR America/Sao_Paulo São Paulo,Rio de Janeiro,Brasília,Belo Horizonte,Curitiba,Porto Alegre
BR America/Bahia Salvador|BR America/Fortaleza Fortaleza|BR America/Recife Recife|BR America/Manaus Manaus|BW Africa/Gaborone Gaborone|BY Europe/Minsk Minsk
CA America/Toronto Toronto,Ottawa,Montreal=Montréal,Quebec City=Québec,Hamilton|CA America/Vancouver Vancouver,Victoria|CA America/Edmonton Edmonton,Calgary
CA America/Winnipeg Winnipeg|CA America/Regina Regina,Saskatoon|CA America/Halifax Halifax|CA America/St_Johns St. John’s=St Johns
CD Africa/Kinshasa Kinshasa|CH Europe/Zurich Zurich=Zürich,Geneva=Genève=Genf,Basel,Bern,Lausanne,Lugano|CI Africa/Abidjan Abidjan
CL America/Santiago Santiago,Valparaíso|CM Africa/Douala Douala,Yaoundé|CN Asia/Shanghai Shanghai,Beijing=Peking,Shenzhen,Guangzhou,Chengdu,Hangzhou,Wuhan,Jingdezhen
CN Asia/Urumqi Urumqi|CO America/Bogota Bogotá,Medellín,Cali|CR America/Costa_Rica San José|CU America/Havana Havana|CY Asia/Nicosia Nicosia,Limassol
CZ Europe/Prague Prague=Praha,Brno,Ostrava|DE Europe/Berlin Berlin,Hamburg,Munich=München,Cologne=Köln,Frankfurt,Stuttgart,Düsseldorf,Leipzig,Dresden,Hanover=Hannover,Nuremberg=Nürnberg,Bremen
DK Europe/Copenhagen Copenhagen=København,Aarhus=Århus,Odense,Aalborg|DO America/Santo_Domingo Santo Domingo|DZ Africa/Algiers Algiers|EC America/Guayaquil Guayaquil,Quito
EE Europe/Tallinn Tallinn,Tartu|EG Africa/Cairo Cairo,Alexandria|ES Europe/Madrid Madrid,Barcelona,Valencia,Seville=Sevilla,Bilbao,Málaga,Palma|ES Atlantic/Canary Las Palmas,Tenerife
ET Africa/Addis_Ababa Addis Ababa|FI Europe/Helsinki Helsinki=Helsingfors,Espoo,Tampere,Turku=Åbo,Oulu|FJ Pacific/Fiji Suva|FO Atlantic/Faroe Tórshavn
FR Europe/Paris Paris,Marseille,Lyon,Toulouse,Nice,Nantes,Strasbourg,Bordeaux,Lille,Limoges|GB Europe/London London,Manchester,Birmingham,Edinburgh,Glasgow,Bristol,Leeds,Liverpool,Cardiff,Belfast,Stoke-on-Trent
GE Asia/Tbilisi Tbilisi|GH Africa/Accra Accra|GL America/Nuuk Nuuk=Godthåb|GR Europe/Athens Athens,Thessaloniki|GT America/Guatemala Guatemala City
HK Asia/Hong_Kong Hong Kong|HN America/Tegucigalpa Tegucigalpa|HR Europe/Zagreb Zagreb,Split,Dubrovnik|HU Europe/Budapest Budapest
ID Asia/Jakarta Jakarta,Bandung|ID Asia/Makassar Makassar,Bali=Denpasar|IE Europe/Dublin Dublin,Cork,Galway|IL Asia/Jerusalem Jerusalem,Tel Aviv,Haifa
IN Asia/Kolkata Kolkata=Calcutta,Mumbai=Bombay,Delhi=New Delhi,Bengaluru=Bangalore,Chennai=Madras,Hyderabad,Pune,Ahmedabad,Jaipur
IQ Asia/Baghdad Baghdad|IR Asia/Tehran Tehran|IS Atlantic/Reykjavik Reykjavik|IT Europe/Rome Rome=Roma,Milan=Milano,Naples=Napoli,Turin=Torino,Florence=Firenze,Venice=Venezia,Bologna,Genoa=Genova,Palermo,Faenza
JM America/Jamaica Kingston|JO Asia/Amman Amman|JP Asia/Tokyo Tokyo,Osaka,Kyoto,Yokohama,Nagoya,Sapporo,Fukuoka,Kobe|KE Africa/Nairobi Nairobi,Mombasa
KH Asia/Phnom_Penh Phnom Penh|KR Asia/Seoul Seoul,Busan,Incheon|KW Asia/Kuwait Kuwait City|KZ Asia/Almaty Almaty,Astana|LB Asia/Beirut Beirut|LK Asia/Colombo Colombo
LT Europe/Vilnius Vilnius,Kaunas|LU Europe/Luxembourg Luxembourg|LV Europe/Riga Riga|MA Africa/Casablanca Casablanca,Rabat,Marrakesh=Marrakech
MC Europe/Monaco Monaco|MD Europe/Chisinau Chisinau|ME Europe/Podgorica Podgorica|MG Indian/Antananarivo Antananarivo|MK Europe/Skopje Skopje|MM Asia/Yangon Yangon=Rangoon
MN Asia/Ulaanbaatar Ulaanbaatar|MO Asia/Macau Macau|MT Europe/Malta Valletta|MU Indian/Mauritius Port Louis|MV Indian/Maldives Malé
MX America/Mexico_City Mexico City=Ciudad de México,Guadalajara,Puebla|MX America/Monterrey Monterrey|MX America/Tijuana Tijuana|MX America/Cancun Cancún
MY Asia/Kuala_Lumpur Kuala Lumpur,Penang,Johor Bahru|MZ Africa/Maputo Maputo|NA Africa/Windhoek Windhoek|NG Africa/Lagos Lagos,Abuja|NI America/Managua Managua
NL Europe/Amsterdam Amsterdam,Rotterdam,The Hague=Den Haag,Utrecht,Eindhoven,Delft|NO Europe/Oslo Oslo,Bergen,Trondheim,Stavanger,Tromsø,Kristiansand,Drammen,Bodø,Ålesund
NO Arctic/Longyearbyen Longyearbyen=Svalbard|NP Asia/Kathmandu Kathmandu|NZ Pacific/Auckland Auckland,Wellington,Christchurch,Queenstown|OM Asia/Muscat Muscat
PA America/Panama Panama City|PE America/Lima Lima,Cusco|PG Pacific/Port_Moresby Port Moresby|PH Asia/Manila Manila,Cebu|PK Asia/Karachi Karachi,Lahore,Islamabad
PL Europe/Warsaw Warsaw=Warszawa,Kraków,Gdańsk,Wrocław,Poznań,Łódź|PR America/Puerto_Rico San Juan|PT Europe/Lisbon Lisbon=Lisboa,Porto,Faro|PT Atlantic/Azores Ponta Delgada=Azores|PT Atlantic/Madeira Funchal=Madeira
PY America/Asuncion Asunción|QA Asia/Qatar Doha|RO Europe/Bucharest Bucharest=București,Cluj-Napoca|RS Europe/Belgrade Belgrade=Beograd|RU Europe/Moscow Moscow,Saint Petersburg
RU Asia/Yekaterinburg Yekaterinburg|RU Asia/Novosibirsk Novosibirsk|RU Asia/Vladivostok Vladivostok|RW Africa/Kigali Kigali|SA Asia/Riyadh Riyadh,Jeddah
SD Africa/Khartoum Khartoum|SE Europe/Stockholm Stockholm,Gothenburg=Göteborg,Malmö,Uppsala|SG Asia/Singapore Singapore|SI Europe/Ljubljana Ljubljana|SK Europe/Bratislava Bratislava
SN Africa/Dakar Dakar|SV America/El_Salvador San Salvador|SY Asia/Damascus Damascus|TH Asia/Bangkok Bangkok,Chiang Mai,Phuket|TN Africa/Tunis Tunis
TR Europe/Istanbul Istanbul,Ankara,Izmir|TT America/Port_of_Spain Port of Spain|TW Asia/Taipei Taipei,Kaohsiung|TZ Africa/Dar_es_Salaam Dar es Salaam|UA Europe/Kyiv Kyiv=Kiev,Lviv,Odesa
UG Africa/Kampala Kampala|US America/New_York New York=NYC,Washington=Washington DC,Boston,Philadelphia,Atlanta,Miami,Orlando,Charlotte,Pittsburgh,Cleveland
US America/Detroit Detroit|US America/Indiana/Indianapolis Indianapolis|US America/Chicago Chicago,Houston,Dallas,Austin,San Antonio,Minneapolis,New Orleans,Nashville,Kansas City,St. Louis=St Louis,Milwaukee
US America/Denver Denver,Salt Lake City,Albuquerque,Santa Fe|US America/Boise Boise|US America/Phoenix Phoenix,Tucson
US America/Los_Angeles Los Angeles=LA,San Francisco,Seattle,San Diego,Portland,Las Vegas,San Jose,Sacramento|US America/Anchorage Anchorage|US Pacific/Honolulu Honolulu=Hawaii
UY America/Montevideo Montevideo|UZ Asia/Tashkent Tashkent,Samarkand|VE America/Caracas Caracas|VN Asia/Ho_Chi_Minh Ho Chi Minh City=Saigon,Hanoi,Da Nang
ZA Africa/Johannesburg Johannesburg,Cape Town,Durban,Pretoria|ZM Africa/Lusaka Lusaka|ZW Africa/Harare Harare`

/** Zones by the names that some browsers still give them. */
const laterNames: Record<string, string> = {
  'America/Buenos_Aires': 'America/Argentina/Buenos_Aires',
  'America/Cordoba': 'America/Argentina/Cordoba',
  'America/Godthab': 'America/Nuuk',
  'America/Indianapolis': 'America/Indiana/Indianapolis',
  'America/Mendoza': 'America/Argentina/Mendoza',
  'Asia/Calcutta': 'Asia/Kolkata',
  'Asia/Katmandu': 'Asia/Kathmandu',
  'Asia/Rangoon': 'Asia/Yangon',
  'Asia/Saigon': 'Asia/Ho_Chi_Minh',
  'Atlantic/Faeroe': 'Atlantic/Faroe',
  'Europe/Kiev': 'Europe/Kyiv',
}

type Entry = TimeZoneCity & { names: string[] }
let known: Entry[] | undefined
const inLanguage = new Map<string, Entry[]>()

function allCities(): Entry[] {
  known ??= rows.split(/[\n|]/).flatMap((row) => {
    const [country = '', timeZone = '', ...words] = row.split(' ')
    if (!country || !knownZone(timeZone)) return []
    return words
      .join(' ')
      .split(',')
      .map((names) => {
        const [city = '', ...aliases] = names.split('=')
        return { city, country, timeZone, names: [city, ...aliases].map(plain) }
      })
  })
  return known
}

/** So that "Malmo" finds Malmö. */
const plain = (text: string) => plainLetters(text).replaceAll(/\p{M}/gu, '')

/** With their countries as this language and English call them. */
function citiesIn(language: string): Entry[] {
  const found = inLanguage.get(language)
  if (found) return found
  const [own, english] = [language, 'en'].map((one) => new Intl.DisplayNames([one], { type: 'region' }))
  const cities = allCities().map((entry) => {
    const [country, other] = [own, english].map((names) => names?.of(entry.country) ?? entry.country)
    return { ...entry, country: country ?? '', names: [...entry.names, plain(country ?? ''), plain(other ?? '')] }
  })
  inLanguage.set(language, cities)
  return cities
}

/** Cities by a part of their name or country, those first that begin with it. */
export function searchTimeZoneCities(query: string, limit = 30, language = 'en'): TimeZoneCity[] {
  const wanted = plain(query.trim())
  if (!wanted) return []
  const [first, second]: [TimeZoneCity[], TimeZoneCity[]] = [[], []]
  for (const { names, ...city } of citiesIn(language)) {
    if (first.length === limit) break
    if (names.some((name) => name.startsWith(wanted))) first.push(city)
    else if (names.some((name) => name.includes(wanted))) second.push(city)
  }
  return [...first, ...second].slice(0, limit)
}

/** The city that stands for a zone. */
export function cityOfZone(timeZone: string): string {
  const zone = laterNames[timeZone] ?? timeZone
  const found = allCities().find((entry) => entry.timeZone === zone)
  return found?.city ?? cityInZone(zone)
}

/** By zone all names of its cities, for a field in which people look for zones. */
export function cityNamesByZone(): Map<string, string> {
  const names = new Map<string, string>()
  for (const { timeZone, names: cities } of allCities())
    names.set(timeZone, [names.get(timeZone), ...cities].filter(Boolean).join(' '))
  for (const [former, zone] of Object.entries(laterNames)) names.set(former, names.get(zone) ?? '')
  return names
}
