import { halden, sampleId, type SampleStart } from '~/backend/server/samples/sample'

type NamedCompany = [name: string, domain: string, industry: string, city: string, country: string, owner: string]

/** Those that people know by name, in all features. */
export const namedCompanies: NamedCompany[] = [
  ['Nordhem Living', 'nordhem.example', 'Shops', 'Stockholm', 'SE', 'Maya Okafor'],
  ['Lindqvist Hotels', 'lindqvist.example', 'Hotels', 'Göteborg', 'SE', 'Maya Okafor'],
  ['Restaurant Havn', 'havn.example', 'Restaurants', 'Bergen', 'NO', 'Maya Okafor'],
  ['Brevik Shipping', 'brevik.example', 'Shipping', 'Brevik', 'NO', 'Samir Haddad'],
  ['Norra Kontor', 'norrakontor.example', 'Offices', 'Stockholm', 'SE', 'Samir Haddad'],
  ['Restaurant Aska', 'aska.example', 'Restaurants', 'Oslo', 'NO', 'Jonas Lind'],
  ['Atelier Mori', 'mori.example', 'Studios', 'Milano', 'IT', 'Aiko Maeda'],
  ['Hotel Marés', 'mares.example', 'Hotels', 'Sanremo', 'IT', 'Aiko Maeda'],
  ['Fischer & Daughters', 'fischer.example', 'Shops', 'København', 'DK', 'Priya Raman'],
  ['Pensjonat Fjell', 'fjell.example', 'Hotels', 'Geilo', 'NO', 'Priya Raman'],
  ['Museum Nordhavn', 'nordhavn.example', 'Museums', 'København', 'DK', 'Priya Raman'],
  ['Lumen Gallery', 'lumen.example', 'Museums', 'Helsinki', 'FI', 'Priya Raman'],
  ['Osteria Bruna', 'bruna.example', 'Restaurants', 'Torino', 'IT', 'Jonas Lind'],
  ['Kaffehuset Ro', 'kaffehusetro.example', 'Cafés', 'Oslo', 'NO', 'Jonas Lind'],
  ['Solvang Bad', 'solvang.example', 'Spas', 'Drammen', 'NO', 'Jonas Lind'],
  ['Café Linnea', 'linnea.example', 'Cafés', 'Uppsala', 'SE', 'Maya Okafor'],
]

/** Typed in a hurry: one stands there twice, the others lack nearly everything. */
const hurriedNames = ['Kaffehuset RO', 'Bakeri på hjørnet', 'Fair visitor, stand 12', 'Tableware blog']

const kinds: [title: string, industry: string][] = [
  ['Restaurant', 'Restaurants'],
  ['Hotel', 'Hotels'],
  ['Café', 'Cafés'],
  ['Interiør', 'Shops'],
  ['Galleri', 'Museums'],
  ['Spiseri', 'Restaurants'],
  ['Blomster', 'Shops'],
  ['Kontor', 'Offices'],
]
const signs = (
  'Aurora Bryggen Elva Furu Gran Havblikk Holmen Kilden Klippen Lind Lyng Lysning Mølla Måken Nordlys Odden Poppel ' +
  'Rosen Rønn Selje Skogen Solsiden Steinen Stranda Tårnet Torget Tinden Vika Viola Østre Åsen Bjerk Eika Fyret Kaien Ljå Myra'
).split(' ')
const cities: [city: string, country: string][] = [
  ['Oslo', 'NO'],
  ['Bergen', 'NO'],
  ['Stockholm', 'SE'],
  ['Trondheim', 'NO'],
  ['København', 'DK'],
  ['Stavanger', 'NO'],
  ['Malmö', 'SE'],
  ['Ålesund', 'NO'],
  ['Aarhus', 'DK'],
  ['Tromsø', 'NO'],
  ['Milano', 'IT'],
]
const sizes = ['1-10', '11-50', '1-10', '51-200']
const states = ['active', 'prospect', 'active', 'inactive', 'prospect', 'active', 'partner', 'active', 'churned']
const owners = ['Jonas Lind', 'Priya Raman', 'Jonas Lind', 'Maya Okafor']

const plainLetters: Record<string, string> = { æ: 'ae', ø: 'o', å: 'a', é: 'e', ö: 'o', ä: 'a' }

/** A name as it stands in addresses. */
export const addressPart = (name: string) =>
  name
    .toLowerCase()
    .replace(/[æøåéöä]/g, (letter) => plainLetters[letter] ?? letter)
    .replace(/[^a-z0-9]+/g, '')

export type SampleCompany = { id: string; name: string; domain: string | null; city: string; country: string }

/** With the suppliers, who come with their bills. */
const total = 312 - 14
const generated = total - namedCompanies.length - hurriedNames.length

export function companyRows(start: SampleStart) {
  const named = namedCompanies.map(([name, domain, industry, city, country, owner], index) => ({
    ...described(name, domain, industry, [city, country], index),
    status: index < 12 ? 'active' : 'prospect',
    custom_fields: index < 2 ? { is_vip: true } : null,
    owner_id: sampleId(owner),
    created_at: start.at(-400 + 11 * index, '10:20'),
  }))
  const hurried = hurriedNames.map((name, index) => ({
    id: sampleId(name),
    workspace_id: halden,
    name,
    website: name === 'Tableware blog' ? 'https://www.tablewareblog.example' : null,
    status: 'prospect',
    created_at: start.at(-60 - index, '16:45'),
  }))
  const others = Array.from({ length: generated }, (_, index) => {
    const [title, industry] = kinds[index % kinds.length]!
    const name = `${title} ${signs[Math.floor(index / kinds.length)]}`
    return {
      ...described(name, `${addressPart(name)}.example`, industry, cities[index % cities.length]!, index),
      status: states[index % states.length]!,
      owner_id: sampleId(owners[index % owners.length]!),
      created_at: start.at(-30 - 3 * index, '09:40'),
    }
  })
  return { named, hurried, others }
}

function described(name: string, domain: string, industry: string, [city, country]: [string, string], index: number) {
  return {
    id: sampleId(name),
    workspace_id: halden,
    name,
    domain,
    website: `https://www.${domain}`,
    email: `post@${domain}`,
    industry,
    size: sizes[index % sizes.length]!,
    headquarters: city,
    address: { city, country },
    import_source: 'manual',
    created_by: sampleId('Jonas Lind'),
  }
}
