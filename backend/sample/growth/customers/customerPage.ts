import { addressPart, namedCompanies } from './companies'

const streets = ['Strandgata', 'Storgatan', 'Via Roma', 'Corso Garibaldi', 'Havnegade']
const prefixes: Record<string, string> = {
  NO: '+47 22 55',
  SE: '+46 8 555',
  DK: '+45 33 55',
  IT: '+39 055 55',
  FI: '+358 9 55',
}

/** The website of a customer of the sample, which stands nowhere else; undefined for every other host. */
export function customerPage(host: string): string | undefined {
  const bare = host.replace(/^www\./, '')
  const index = namedCompanies.findIndex(([, domain]) => domain === bare)
  const [name, domain, industry, city, country] = namedCompanies[index] ?? []
  if (!name || !country) return undefined
  const number = String(100 + index * 7)
  const company = {
    '@context': 'https://schema.org',
    '@type': 'Organization',
    name,
    telephone: `${prefixes[country]} ${number}`,
    email: `hello@${domain}`,
    address: {
      streetAddress: `${streets[index % streets.length]} ${index + 3}`,
      addressLocality: city,
      addressCountry: country,
    },
    sameAs: [`https://www.linkedin.com/company/${addressPart(name)}`],
  }
  return `<!doctype html><html><head><title>${name}</title>
<meta name="description" content="${name} in ${city}. ${industry} since ${1960 + index}.">
<script type="application/ld+json">${JSON.stringify(company)}</script></head>
<body><h1>${name}</h1><p>Welcome to ${city}.</p></body></html>`
}
