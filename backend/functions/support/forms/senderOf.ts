import type { ContactFormField } from '~/packages/core/forms/contactForm'

export type Sender = { name?: string; email?: string; phone?: string }

const set = (words: string) => new Set(words.split(' '))

/** By which words forms ask for a name, in the languages of our users. */
const names = set(
  'name names navn naam namn nimi nombre nom nome imię imie ime meno име имя όνομα ονοματεπώνυμο фио adı adınız isim isminiz tên nama नाम নাম الاسم اسم اسمك שם שמך',
)
const given = set('fornavn vorname förnamn etunimi prénom prenom voornaam')
const family = set(
  'surname etternavn efternavn nachname familienname efternamn sukunimi apellido apellidos cognom cognoms cognome achternaam nazwisko sobrenome apelido priezvisko priimek prezime презиме фамилия επώνυμο soyad soyadı soyadınız',
)
/** These speak of a name beside the word for it. */
const givenBeside = set('first given')
const familyBeside = set('last family famille belakang keluarga')
const and = set('and & + / og och und ja y e i a en et ve và и και dan')
/** Several words, or languages that put no blanks between them. */
const whole = /姓名|氏名|名前|성함|성명|이름|ชื่อ|\bad[ıi]? soyad/

const others =
  /compan|business|firm|bedrift|selskap|virksomhed|företag|unternehmen|bedrijf|entreprise|société|empresa|azienda|società|yrity|spoločnos|podjetj|preduze|компани|организаци|εταιρ|şirket|công ty|perusahaan|syarikat|कंपनी|কোম্পানি|প্রতিষ্ঠান|บริษัท|חברה|شركة|会社|公司|회사|produ|προϊόν|ürün|sản phẩm|สินค้า|商品|产品|상품/

/** Which part of a name a field asks for, if any. */
function namePartOf({ type, key, label }: ContactFormField): 'whole' | 'given' | 'family' | undefined {
  const asked = `${key.replaceAll('_', ' ')} ${label}`.slice(0, 300).toLowerCase().normalize('NFC')
  if (type !== 'text' || others.test(asked)) return undefined
  const words = asked.split(/[^\p{L}\p{M}&+/]/u)
  const has = (known: Set<string>) => words.some((word) => known.has(word))
  // Turkish has a word for it that speaks of something else in English.
  const isName = has(names) || whole.test(asked) || /^\s*ad\s*$/i.test(label)
  const isGiven = has(given) || (isName && has(givenBeside))
  const isFamily = has(family) || (isName && has(familyBeside))
  // "Imię i nazwisko", "First and last name"
  if (isGiven === isFamily || has(and) || whole.test(asked)) return isName || isGiven ? 'whole' : undefined
  return isGiven ? 'given' : 'family'
}

/** Who has filled in a form, as far as its fields ask for it. */
export function senderOf(fields: ContactFormField[], values: Record<string, string | boolean>): Sender {
  const typed = (field: ContactFormField | undefined) =>
    String((field && values[field.key]) || '')
      .trim()
      .slice(0, 200) || undefined
  const [name, first, last] = (['whole', 'given', 'family'] as const).map((part) =>
    typed(fields.find((field) => typed(field) && namePartOf(field) === part)),
  )
  // Beside a field for one part "Name" asks for the other one.
  const parts = first || last ? [first ?? name, last ?? name] : [name]
  const firstOf = (type: string) => typed(fields.find((field) => field.type === type && typed(field)))
  return {
    name: parts.filter(Boolean).join(' ') || undefined,
    email: firstOf('email')?.toLowerCase(),
    phone: firstOf('phone'),
  }
}
