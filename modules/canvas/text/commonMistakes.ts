const pairs = `
accomodate accommodate|acheive achieve|accross across|adress address|agressive aggressive|alot a lot|apparant apparent
appearence appearance|arguement argument|availible available|basicly basically|becuase because|begining beginning
beleive believe|bussiness business|buisness business|calender calendar|catagory category|cemetary cemetery
changable changeable|collegue colleague|comming coming|commitee committee|completly completely|concious conscious
copywrite copyright|definately definitely|definitly definitely|dissapoint disappoint|embarass embarrass|enviroment environment
existance existence|familar familiar|finaly finally|foriegn foreign|fourty forty|freind friend|futher further
garantee guarantee|goverment government|gratefull grateful|happend happened|harrass harass|hte the|immediatly immediately
independant independent|intresting interesting|knowlege knowledge|liason liaison|libary library|lisence licence
maintainance maintenance|millenium millennium|neccessary necessary|necesary necessary|noticable noticeable|ocasion occasion
occassion occasion|occured occurred|occuring occurring|oportunity opportunity|orignal original|parralel parallel
peice piece|persistant persistent|posession possession|prefered preferred|priviledge privilege|probaly probably
profesional professional|publically publicly|recieve receive|recieved received|recomend recommend|refered referred
relevent relevant|remeber remember|resturant restaurant|rythm rhythm|seperate separate|sieze seize|similiar similar
sincerly sincerely|succesful successful|successfull successful|suprise surprise|teh the|tommorow tomorrow|tommorrow tomorrow
tounge tongue|truely truly|unfortunatly unfortunately|untill until|usefull useful|wich which|wierd weird|writting writing
addresse adresse|anbefalling anbefaling|desverre dessverre|interesant interessant|iallefall i alle fall|kansje kanskje
nødvendi nødvendig|parantes parentes|tillegs tilleggs|tilstedet til stede|ørlitte ørlite`

/** What people often write, with what they mean. */
export const commonMistakes: Record<string, string | undefined> = Object.fromEntries(
  pairs
    .trim()
    .split(/[|\n]/)
    .map((pair) => [pair.slice(0, pair.indexOf(' ')), pair.slice(pair.indexOf(' ') + 1)]),
)
