import { expect, it } from 'vitest'
import type { ImportKind } from '~/packages/core/customers/importRows'
import { fieldsTwice } from '~/shared/records/fieldsTwice'
import { guessImportField } from './guessImportField'
import { columnsOfFile, countNew, hasNames, readyFile } from './importFile'

it.each<[ImportKind, Record<string, string>]>([
  [
    'contacts',
    {
      'First Name': 'first_name',
      'E-mail': 'email',
      'Mobile Phone': 'phone',
      'Job Title': 'job_title',
      'LinkedIn Profile': 'linkedin_url',
      'Last Contacted': 'skip',
      Hotel: 'phone',
      Company: 'skip',
    },
  ],
  [
    'companies',
    {
      'Company Website': 'website',
      'Company Phone': 'phone',
      'Company Size': 'size',
      Organization: 'name',
      City: 'skip',
    },
  ],
])('guesses what the columns of %s fill', (kind, columns) => {
  expect(Object.fromEntries(Object.keys(columns).map((name) => [name, guessImportField(kind, name)]))).toEqual(columns)
})

it('reads a file as it comes in: without empty columns, the same company once, faulty lines by their number', async () => {
  const table = [
    ['Company', 'Website', 'Phone', 'Telefon', ''],
    ['Bjørk', '', '', '', ''],
    ['', '', '', '', ''],
    ['', 'https://nobody.example', '1', '', ''],
    ['BJØRK', 'https://www.bjork.example/om', '2', '3', ''],
    ['Known', 'known.example', '', '', ''],
  ]
  const columns = columnsOfFile('companies', table)
  expect(columns.map(({ field, samples }) => [field, samples.length])).toEqual([
    ['name', 3],
    ['website', 3],
    ['phone', 2],
    ['phone', 1],
  ])
  // The second number counts where the first is missing, until somebody chooses it.
  const chosen = columns.map((column) => ({ ...column, isSpare: undefined }))
  expect([[...fieldsTwice(columns)], [...fieldsTwice(chosen)]]).toEqual([[], ['phone']])
  expect([hasNames('companies', columns), hasNames('companies', columns.slice(1))]).toEqual([true, false])

  const { rows, refusals } = await readyFile('companies', { name: 'a.csv', table, columns: columns.slice(0, 3) })
  expect(refusals).toEqual([{ line: 4, name: 'https://nobody.example', reason: 'nameless' }])
  // The one with a domain goes first, so that the bare name finds it.
  expect(rows.map(({ name, domain }) => [name, domain])).toEqual([
    ['BJØRK', 'bjork.example'],
    ['Known', 'known.example'],
    ['Bjørk', undefined],
  ])
  expect(countNew('companies', rows, new Set([1]))).toBe(1)
})

it.each([
  ['Name;Vorname;E-Mail-Adresse;Straße;PLZ;Ort;Land', 'last_name first_name email street postal_code city country'],
  ['Nom;Prénom;Société;Courriel;Ville;Langue', 'last_name first_name company email city language'],
  ['Nombre;Apellidos;Correo electrónico;Código postal', 'first_name last_name email postal_code'],
  ['Nome;Sobrenome;Empresa;Endereço', 'first_name last_name company street'],
  ['Фамилия;Имя;Телефон;Город', 'last_name first_name phone city'],
  ['姓名;公司;电话;地址', 'first_name company phone street'],
  ['姓;名;会社名;メールアドレス;郵便番号', 'last_name first_name company email postal_code'],
  ['氏名;Ｅメール;ＴＥＬ', 'first_name email phone'],
  ['שם פרטי;שם משפחה;טלפון;עיר', 'first_name last_name phone city'],
  ['الاسم الأول;اسم العائلة;البريد الإلكتروني;الشركة', 'first_name last_name email company'],
  ['Navn;Firma;Adresse;Postnr;Poststed', 'first_name company street postal_code city'],
  ['Fornavn;Etternavn;Tittel;Telefon', 'first_name last_name job_title phone'],
])('knows the columns of "%s"', (names, fields) => {
  const columns = columnsOfFile('contacts', [names.split(';')])
  expect(columns.map(({ field }) => field).join(' ')).toBe(fields)
})

it('knows the columns of a Norwegian file, and takes whole names apart', async () => {
  const table = [
    ['Navn', 'Firma', 'E-post', 'Mobil', 'Stilling', 'Kundenummer'],
    ['Åse van der Berg', 'Nordlys AS', 'ase@nordlys.example', '900 11 222', 'Innkjøper', '7'],
    ['Kari', '', 'kari@nes.example', '', '', ''],
  ]
  const columns = columnsOfFile('contacts', table)
  expect(columns.map(({ field }) => field)).toEqual(['first_name', 'company', 'email', 'phone', 'job_title', 'skip'])
  const { rows } = await readyFile('contacts', { name: 'kunder.csv', table, columns })
  expect(rows).toMatchObject([
    { first_name: 'Åse', last_name: 'van der Berg', company: 'Nordlys AS' },
    { first_name: 'Kari', email: 'kari@nes.example' },
  ])
})

it('takes the number at home where there is none at work, and the work for the title', async () => {
  const table = [
    ['Titre', 'Prénom', 'Nom', 'Titre', 'Téléphone (bureau)', 'Téléphone (domicile)', "Téléphone de l'assistante"],
    ['Mme', 'Léa', 'Durand', 'Directrice', '', '01 40 20 50 50', '01 40 20 50 99'],
    ['M.', 'Luc', 'Petit', '', '01 40 20 50 60', '01 40 20 50 70', ''],
  ]
  const { rows } = await readyFile('contacts', { name: 'a.csv', table, columns: columnsOfFile('contacts', table) })
  expect(rows).toMatchObject([
    { job_title: 'Directrice', phone: '01 40 20 50 50' },
    { first_name: 'Luc', phone: '01 40 20 50 60' },
  ])
})

it.each([
  [
    ['Titre', 'Prénom', 'Nom', 'Rue (bureau)', 'Téléphone (bureau)', 'Téléphone (domicile)', 'Adresse de messagerie'],
    ['', 'Léa', 'Durand', '1 rue Peel', '01 40 20 50 50', '', 'lea@a.example'],
  ],
  [
    ['Dirección de correo electrónico', 'Nombre', 'Apellidos', 'Calle del trabajo', 'Teléfono móvil'],
    ['lea@a.example', 'Léa', 'Durand', '1 rue Peel', '01 40 20 50 50'],
  ],
  [
    ['ชื่อ-นามสกุล', 'ที่อยู่', 'เบอร์โทร', 'อีเมล'],
    ['Léa Durand', '1 rue Peel', '01 40 20 50 50', 'lea@a.example'],
  ],
  [
    ['Ad Soyad', 'Adres', 'Cep telefonu', 'İletişim'],
    ['Durand, Léa', '1 rue Peel', '01 40 20 50 50', 'lea@a.example'],
  ],
  [
    ['Cognome e nome', 'Indirizzo', 'Posta elettronica'],
    ['Durand Léa', '1 rue Peel', 'lea@a.example'],
  ],
])('brings people in from the columns %s as they are', async (...table) => {
  const columns = columnsOfFile('contacts', table)
  expect([...fieldsTwice(columns)]).toEqual([])
  const { rows } = await readyFile('contacts', { name: 'a.csv', table, columns })
  expect(rows).toMatchObject([{ first_name: 'Léa', last_name: 'Durand', street: '1 rue Peel', email: 'lea@a.example' }])
})
