import { halden, sample, sampleId } from '~/backend/server/samples/sample'

const field = (key: string, type: string, label: string, more: object = {}) => ({
  id: `field_${key}`,
  key,
  type,
  label,
  required: false,
  width: 'full',
  ...more,
})
const [required, half] = [{ required: true }, { width: 'half' }]

const quote = [
  field('name', 'text', 'Your name', { ...required, ...half }),
  field('company', 'text', 'Company', half),
  field('email', 'email', 'Email', { ...required, ...half }),
  field('phone', 'phone', 'Phone', half),
  field('pieces', 'select', 'What do you need?', {
    ...required,
    options: ['Plates and bowls', 'Cups', 'Vases', 'Something of my own'],
  }),
  field('count', 'number', 'How many pieces?', { ...half, validation: { min: 12 }, help: 'From twelve on' }),
  field('when', 'date', 'By when?', half),
  field('details', 'textarea', 'Tell us more', { placeholder: 'Colours, sizes, where they will be used' }),
  field('photos', 'file', 'Photos or drawings', {
    fileConfig: { allowedExtensions: ['jpg', 'jpeg', 'png', 'heic', 'pdf'], maxFiles: 5, multiple: true },
  }),
  field('utm_source', 'hidden', 'Source', { hiddenValue: 'website' }),
]
const workshop = [
  field('name', 'text', 'Your name', required),
  field('email', 'email', 'Email', { ...required, ...half }),
  field('people', 'number', 'How many people?', { ...required, ...half, validation: { min: 1, max: 8 } }),
  field('day', 'select', 'Which evening?', { ...required, options: ['Tuesday', 'Thursday'] }),
  field('tried', 'multiselect', 'What have you tried before?', { options: ['Hand building', 'The wheel', 'Glazing'] }),
  field('rules', 'checkbox', 'We wear clothes that may get dirty', required),
]

const forms = {
  quote: {
    id: sampleId('Form Ask for a quote'),
    name: 'Ask for a quote',
    description: 'Tell us what you have in mind. We answer within two working days.',
    fields: quote,
    settings: { submitLabel: 'Send request' },
    styling: {
      backgroundColor: '#ffffff',
      containerPadding: '32px',
      borderRadius: '12px',
      containerShadow: 'soft',
      fieldBorderRadius: '6px',
    },
    success_message: 'Thank you. Jonas looks at it and writes to you within two working days.',
    create_contact: true,
    default_source: 'Website',
    notification_recipients: [{ type: 'custom', value: 'jonas@halden.example' }],
  },
  workshop: {
    id: sampleId('Form Workshop booking'),
    name: 'Workshop booking',
    description: 'Two hours at the wheel, with tea. Your pieces are fired and ready after three weeks.',
    fields: workshop,
    settings: {},
    styling: { backgroundColor: '#f3efe6', containerPadding: '32px', borderRadius: '16px', fontFamily: 'Fraunces' },
    success_message: 'See you at the wheel. We send you the details by mail.',
    create_contact: false,
    default_source: null,
    notification_recipients: [],
  },
}

const people =
  `Sunniva Moe|Bryggeriet,Jens Holst|Klitgaarden,Marit Aune|Aune Interiør,Lars Vik|Vik Gård,Eva Lind|Lind & Co,Tor Bakke|Bakkestua,Anna Falk|Falk Studio,Per Strand|Strandhotellet,Mia Berg|Café Mia,Ole Dahl|Dahl Mat,Kari Moen|Moen Hus,Nils Eide|Eide Vin,Rita Sand|Sandbar,Finn Lie|Lie Blomster,Gro Hagen|Hagen Kro,Odd Nes|Nes Kafé,Siri Vold|Vold Design,Jan Krogh|Krogh Bakeri`
    .split(',')
    .map((one) => one.split('|') as [string, string])
const guests =
  'Ida Roth,Emil Skog,Sara Lunde,Noah Fjeld,Tuva Myhre,Jakob Aas,Linn Haug,Elias Rud,Hedda Bø,Aksel Moe,Vilde Tangen,Sander Hove'.split(
    ',',
  )
const wishes = [
  'Forty dinner plates in a warm white, stackable, for daily use.',
  'We open a second room in autumn and would like the same bowls as last time, a little larger.',
  'Small cups without a handle, in two colours. Could we see a sample first?',
  'A vase for each table, not higher than 20 cm.',
]
const mail = (name: string) => `${name.toLowerCase().replace(/[^a-z]+/g, '.')}@visitors.example`

/** What people outside asked by the forms on the website. */
export default sample({
  rows: (start) => {
    const own = { workspace_id: halden, created_by: sampleId('Jonas Lind') }
    const all = Object.values(forms)
    const asked = people.map(([name, company], index) => ({
      name,
      company,
      email: mail(name),
      phone: `+47 22 41 8${String(index).padStart(2, '0')} 1${index % 10}`,
      pieces: ['Plates and bowls', 'Cups', 'Vases', 'Something of my own'][index % 4],
      count: String(12 + index * 6),
      details: wishes[index % wishes.length],
      utm_source: index % 3 ? 'website' : 'newsletter',
    }))
    const booked = guests.map((name, index) => ({
      name,
      email: mail(name),
      people: String(1 + (index % 4)),
      day: index % 2 ? 'Thursday' : 'Tuesday',
      tried: index % 3 ? 'Hand building' : 'The wheel\nGlazing',
      rules: true,
    }))
    const sent = [
      ...asked.map((data, index) => ({ form: forms.quote.id, data, day: -Math.floor(index * 2.1) })),
      ...booked.map((data, index) => ({ form: forms.workshop.id, data, day: -index * 3 })),
    ]
    return {
      hub_contact_forms: all.map((form) => ({
        ...own,
        ...form,
        published_version: 1,
        created_at: start.at(-60, '10:00'),
      })),
      hub_contact_form_versions: all.map((form) => ({
        ...own,
        id: sampleId(`${form.name}, version 1`),
        form_id: form.id,
        version_number: 1,
        name: form.name,
        description: form.description,
        fields: form.fields,
        settings: form.settings,
        styling: form.styling,
        success_message: form.success_message,
        created_at: start.at(-58, '14:20'),
      })),
      hub_form_submissions: sent.map(({ form, data, day }, index) => ({
        id: sampleId(`Submission ${data.name}`),
        workspace_id: halden,
        form_id: form,
        version_number: 1,
        data,
        sender_name: data.name,
        sender_email: data.email,
        page_url: 'https://halden.example/contact',
        created_at: start.at(day, `0${6 + (index % 3)}:${10 + index}`),
      })),
    }
  },
})
