import { strToU8 } from 'fflate'
import { letter } from '~/backend/sample/create/projects/pictures'
import { sheetPicture } from '~/backend/sample/files/assets/manuals'
import { halden, sample, sampleId } from '~/backend/server/samples/sample'
import { countWords } from '~/packages/core/documents/countWords'

const columns = 'first_name,last_name,street,postcode,city,member_since,fee_amount,kiln_course,clubs'

/** The members of the studio. One of them never said what they are called. */
const members = strToU8(
  [
    columns,
    'Ingrid,Aasen,Grensen 5,0159,Oslo,2019-03-01,1200,true,"Glaze club, Monday throwers"',
    'Kwame,Boateng,Torggata 12,0181,Oslo,2021-09-14,1200,false,',
    'Sofie,Dahl,Møllergata 37,0179,Oslo,2022-01-20,900,true,Monday throwers',
    ',,Karl Johans gate 1,0150,Oslo,2023-05-02,900,false,',
    'Lars,Eide,Storgata 4,1768,Halden,2018-11-11,1200,true,Glaze club',
    'Amira,Farah,Skippergata 9,0152,Oslo,2020-02-29,1200,false,',
    'Håkon,Grav,Strandgaten 18,5013,Bergen,2024-08-19,900,true,Raku weekend',
    'Yuki,Hayashi,Markveien 33,0554,Oslo,2021-06-01,1200,true,"Glaze club, Raku weekend"',
    'Tove,Iversen,Kongens gate 30,7012,Trondheim,2017-04-05,1200,false,',
    'Pablo,Jiménez,Vogts gate 51,0474,Oslo,2022-10-10,900,true,',
    'Marit,Kvam,Nygata 2,1607,Fredrikstad,2019-12-12,1200,false,Monday throwers',
    'Chiara,Lombardi,Thereses gate 20,0354,Oslo,2023-02-14,900,true,',
    'Olav,Moe,Dronningens gate 8,4610,Kristiansand,2016-07-07,1200,false,Glaze club',
    'Nora,Næss,Bygdøy allé 3,0257,Oslo,2025-01-06,900,true,Raku weekend',
  ].join('\n'),
)

const tag = (kind: string, name: string, written: string) =>
  `<span data-merge="${kind}" data-name="${name}">{{${written}}}</span>`
const field = (name: string) => tag('field', name, name)
const begin = (kind: 'if' | 'unless' | 'each', name: string) => tag(kind, name, `#${kind} ${name}`)
const end = (kind: 'if' | 'unless' | 'each', name: string) => tag(`end-${kind}`, name, `/${kind}`)

const text = `<section><p>${field('first_name')} ${field('last_name')}<br>${field('street')}<br>${field('postcode')} ${field('city')}</p><p></p><h1>A new year at the wheel</h1><p>${begin('if', 'first_name')}Dear ${field('first_name')},${end('if', 'first_name')}${begin('unless', 'first_name')}Dear member,${end('unless', 'first_name')}</p><p>You have been one of us since ${field('member_since')}. Thank you for every pot, every swept floor and every cup of coffee beside the kiln.</p><p>Your fee for the coming year is ${field('fee_amount')} kroner. Please pay it by the end of the month.</p><p>${begin('if', 'kiln_course')}You have passed the kiln course, so you may fire on your own again from January.${end('if', 'kiln_course')}</p><p>${begin('if', 'clubs')}See you soon in:${end('if', 'clubs')}</p><ul><li><p>${begin('each', 'clubs')}${field('this')}${end('each', 'clubs')}</p></li></ul><p>Warm regards,</p><p>Maya Okafor<br>Halden Ceramics</p></section>`

const maya = sampleId('Maya Okafor')
const file = sampleId('File members.csv')
const storageKey = `${maya}/members-${file.slice(0, 8)}.csv`
const previewKey = `${halden}/assets/${file}/preview.svg`

/** One letter that goes to many people, and the table with their names. */
export default sample({
  rows: (start) => ({
    workspace_document_projects: [
      {
        id: sampleId('Letter to members, document'),
        workspace_id: halden,
        name: 'Letter to members',
        project_type: 'document',
        folder_id: sampleId('Folder Shop'),
        content: text,
        word_count: countWords(text),
        page_settings: { size: 'a4', measurementUnit: 'cm', footerCenter: 'Halden Ceramics · Ovnsgata 4 · 0556 Oslo' },
        thumbnail_url: letter('A new year', [236, 200], [230, 236], [180]),
        created_by: maya,
        created_at: start.at(-24, '10:20'),
        updated_at: start.at(-14, '15:05'),
      },
    ],
    assets: [
      {
        id: file,
        workspace_id: halden,
        folder_id: sampleId('Folder Shop'),
        user_id: maya,
        name: 'members.csv',
        type: 'document',
        url: `/storage/v1/object/assets/${storageKey}`,
        size: members.length,
        metadata: { storageKey, mimeType: 'text/csv', thumbKey: previewKey, previewKey },
        created_by: maya,
        created_at: start.at(-52, '10:00'),
      },
    ],
  }),
  files: () => [
    { bucket: 'assets', name: storageKey, type: 'text/csv', content: members, by: maya },
    { bucket: 'assets', name: previewKey, type: 'image/svg+xml', content: sheetPicture('#33483f', true), by: maya },
  ],
})
