/** What is often typed wrong, with what was meant, in the languages that are known here. */
const slips: { [language: string]: string | undefined } = {
  en: `abscence absence|accomodate accommodate|accomodation accommodation|acheive achieve|accross across|adress address
agressive aggressive|alot a lot|allready already|allways always|amature amateur|anual annual
apparant apparent|appearence appearance|arguement argument|assasination assassination|attendence attendance|basicly basically
becuase because|becasue because|beggining beginning|beleive believe|belive believe|buisness business|bussiness business
calender calendar|catagory category|cemetary cemetery|changable changeable|cheif chief|collegue colleague|comming coming
commitee committee|comittee committee|completly completely|concious conscious|definately definitely|definatly definitely
definitly definitely|desicion decision|diffrent different|dilemna dilemma|dissapear disappear|dissapoint disappoint
ecstacy ecstasy|embarass embarrass|embarassing embarrassing|enviroment environment|equiptment equipment|exellent excellent
existance existence|experiance experience|familar familiar|finaly finally|foriegn foreign|foward forward|freind friend
fourty forty|garantee guarantee|gaurd guard|generaly generally|goverment government|grammer grammar|greatful grateful
happend happened|harrass harass|hieght height|hygeine hygiene|immediatly immediately|independant independent
indispensible indispensable|interupt interrupt|knowlege knowledge
labratory laboratory|lenght length|liason liaison|libary library|maintainance maintenance
maintenence maintenance|millenium millennium|mispell misspell|neccessary necessary|necesary necessary
noticable noticeable|occassion occasion|occasionaly occasionally|occured occurred|occurence occurrence|oppurtunity opportunity
orginal original|paralel parallel|particulary particularly|payed paid|persistant persistent|peice piece|posession possession
possable possible|prefered preferred|privelege privilege|probaly probably|proffesional professional|publically publicly
realy really|reccomend recommend|recomend recommend|recieve receive|recieved received|refered referred|relevent relevant
religous religious|remeber remember|repitition repetition|responsability responsibility|resturant restaurant|rythm rhythm
saftey safety|scedule schedule|seperate separate|seperately separately|shedule schedule|similiar similar|sincerly sincerely
speach speech|strenght strength|succesful successful|successfull successful|sucess success|suprise surprise|taht that
teh the|tendancy tendency|thier their|therefor therefore|thnaks thanks|threshhold threshold|tommorow tomorrow|tomorow tomorrow
tounge tongue|truely truly|unfortunatly unfortunately|untill until|usefull useful|vaccum vacuum|visable visible|wich which
wierd weird|wether whether|whith with|writting writing|yuo you|youre you're|dont don't|doesnt doesn't|didnt didn't|cant can't
wont won't|isnt isn't|wasnt wasn't|couldnt couldn't|shouldnt shouldn't|wouldnt wouldn't`,
  'en-GB': 'jewelery jewellery|lisence licence,license|neighbor neighbour',
  'en-US': 'jewelery jewelry|lisence license|judgement judgment|neighbour neighbor',
  nb: `adress adresse|ihvertfall i hvert fall|iallefall i alle fall|istedet i stedet|istedenfor i stedet for|ifra fra
igår i går|idag i dag|imorgen i morgen|tilstede til stede|forøvrig for øvrig|interresant interessant|interesant interessant|komite komité
nødvending nødvendig|sansynlig sannsynlig|sannsyneligvis sannsynligvis|skjønnt skjønt|spessiell spesiell|spessielt spesielt
tilfeldighvis tilfeldigvis|definitvt definitivt|ansvarelig ansvarlig|kansje kanskje|forsjellig forskjellig|egentlilg egentlig`,
}

const known = new Map<string, Map<string, string[]>>()

const wordsOf = (line: string): [string, string[]] => {
  const space = line.indexOf(' ')
  return [line.slice(0, space), line.slice(space + 1).split(',')]
}

function slipsIn(language: string): Map<string, string[]> {
  const found = known.get(language) ?? new Map((slips[language] ?? '').split(/[|\n]/).map(wordsOf))
  known.set(language, found)
  return found
}

/** What somebody probably meant, written as large as what they typed. Nothing for words that are no common slip in that language. */
export function correctionsFor(word: string, language: string): string[] {
  const [tag = ''] = language.split('-u-')
  const [base = ''] = tag.split('-')
  const typed = word.toLowerCase()
  const meant = slipsIn(tag).get(typed) ?? slipsIn(base === 'no' ? 'nb' : base).get(typed) ?? []
  if (word.length > 1 && word === word.toUpperCase()) return meant.map((one) => one.toUpperCase())
  const isNamed = word[0] !== word[0]?.toLowerCase()
  return isNamed ? meant.map((one) => one.charAt(0).toUpperCase() + one.slice(1)) : meant
}
