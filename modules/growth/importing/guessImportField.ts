import type { ImportField, ImportKind } from '~/packages/core/customers/importRows'

/** Which field the name of a column means: the first rule that fits, on its small letters and digits. */
const rules: Record<ImportKind, [RegExp, ImportField][]> = {
  contacts: [
    [/first/, 'first_name'],
    [/last/, 'last_name'],
    [/email/, 'email'],
    [/phone|mobile|tel/, 'phone'],
    [/title|^position$/, 'job_title'],
    [/source/, 'lead_source'],
    [/department|^dept$/, 'department'],
    [/linkedin/, 'linkedin_url'],
    [/language|^lang$/, 'language'],
    [/note|comment/, 'notes'],
  ],
  companies: [
    [/domain/, 'domain'],
    [/industry|sector/, 'industry'],
    [/size|employees|headcount/, 'size'],
    [/website|url|homepage/, 'website'],
    [/phone|tel/, 'phone'],
    [/note|comment/, 'notes'],
    [/company|organization|^name$/, 'name'],
  ],
}

export function guessImportField(kind: ImportKind, header: string): ImportField | 'skip' {
  const name = header.toLowerCase().replace(/[^a-z0-9]/g, '')
  return rules[kind].find(([rule]) => rule.test(name))?.[1] ?? 'skip'
}

type Names = Partial<Record<ImportField, string>>

/** What both kinds of records have, in the languages of our users: small letters without accents, blanks and signs. */
const common: Names = {
  street:
    'street address streetaddress adresse gate gateadresse strasse anschrift rue calle direccion domicilio rua endereco morada улица адрес 街道 地址 住所 番地 רחוב כתובת الشارع العنوان',
  postal_code:
    'postalcode postcode zip zipcode postnummer postnr plz postleitzahl codepostal cp codigopostal cep индекс почтовыииндекс 邮编 邮政编码 郵便番号 מיקוד الرمزالبريدي',
  city: 'city town by poststed sted ort stadt wohnort ville ciudad localidad poblacion cidade localidade город 城市 市 市区町村 עיר المدينة',
  country: 'country land pays pais страна 国家 国 国名 מדינה ארץ البلد الدولة',
  phone:
    'mobil mobilnummer handy rufnummer portable movil celular телефон 电话 手机 電話 電話番号 携帯電話 טלפון נייד الهاتف هاتف الجوال',
  notes:
    'notat kommentar notiz notizen bemerkung bemerkungen remarque remarques notas observaciones observacoes заметки примечание комментарии 备注 備考 メモ הערות ملاحظات',
}

const otherNames: Record<ImportKind, Names> = {
  contacts: {
    ...common,
    first_name: 'fornavn vorname rufname prenom nombredepila primeironome имя 名 名字 שםפרטי الاسمالأول',
    last_name:
      'surname familyname etternavn nachname familienname zuname nomdefamille apellido apellidos sobrenome apelido фамилия 姓 姓氏 שםמשפחה اسمالعائلة اللقب',
    email:
      'mail epost epostadresse mailadresse courriel adressemail correo correoelectronico почта электроннаяпочта 邮箱 电子邮件 电子邮箱 メール メールアドレス eメール eメールアドレス 電子メール 電子メールアドレス אימייל דואל דוארלקטרוני דואראלקטרוני البريدالإلكتروني البريدالالكتروني',
    job_title:
      'stilling tittel stillingstittel titel stelle stellenbezeichnung funktion beruf fonction poste cargo puesto должность 职位 职务 役職 תפקיד المسمىالوظيفي الوظيفة',
    company:
      'company companyname organization organisation organizationname organisationname employer firma firmanavn firmenname unternehmen selskap selskapsnavn bedrift bedriftsnavn entreprise societe empresa compania компания организация 公司 公司名称 会社 会社名 חברה الشركة',
    language:
      'langue sprache korrespondenzsprache sprak sprog taal idioma lingua kieli jezyk язык 语言 言語 언어 שפה اللغة',
    department: 'avdeling abteilung service departement departamento отдел 部门 部署 מחלקה القسم',
  },
  companies: {
    ...common,
    website:
      'nettside nettsted hjemmeside webseite siteweb sitioweb paginaweb site саит 网站 网址 ウェブサイト אתר الموقع',
    industry: 'bransje branche secteur setor industria ramo отрасль 行业 業種 תחום القطاع',
    size: 'ansatte antallansatte mitarbeiter effectif employes empleados funcionarios сотрудники 员工人数 従業員数 עובדים عددالموظفين',
    name: 'navn firma firmanavn firmenname unternehmen selskap selskapsnavn bedrift bedriftsnavn nom raisonsociale entreprise societe nombre razonsocial empresa nome compania компания название организация 公司 公司名称 名称 会社 会社名 חברה שםהחברה الشركة اسمالشركة',
  },
}

/** Whole names; beside a column with first names they are those of families, as in "Name, Vorname". */
const wholeNames =
  'name contactname contactperson kontaktperson ansprechpartner navn fullname fullename fulltnavn heltnavn helenavn vollername nom nomcomplet nombre nombrecompleto nombreyapellidos nome nomecompleto фио полноеимя 姓名 氏名 名前 お名前 שם שםמלא الاسم الاسمالكامل'

const plain = (name: string) =>
  name
    .toLowerCase()
    .replaceAll('ß', 'ss')
    .normalize('NFD')
    .replace(/[^\p{L}\d]/gu, '')
    .normalize('NFC')
const isAmong = (names: string | undefined, name: string) =>
  Boolean(names?.split(' ').some((one) => plain(one) === name))

/** Which fields the columns of a file fill, by their names. */
export function guessImportFields(kind: ImportKind, written: string[]): (ImportField | 'skip')[] {
  // Japanese programs also write wide Latin letters and narrow katakana.
  const names = written.map((name) => name.normalize('NFKC'))
  const known = Object.entries(otherNames[kind]) as [ImportField, string][]
  const knownField = (name: string) => (name ? known.find(([, others]) => isAmong(others, name))?.[0] : undefined)
  // A whole name says more than a part of it: there is a "tel" in "Tittel".
  const fields = names.map((name) => (knownField(plain(name)) ? 'skip' : guessImportField(kind, name)))
  const fill = (meant: (name: string) => ImportField | undefined) => {
    for (const [place, name] of names.entries()) {
      const field = fields[place] === 'skip' ? meant(plain(name)) : undefined
      if (field && !fields.includes(field)) fields[place] = field
    }
  }
  fill(knownField)
  if (kind === 'contacts') {
    fill((name) =>
      isAmong(wholeNames, name) ? (fields.includes('first_name') ? 'last_name' : 'first_name') : undefined,
    )
  }
  return fields
}
