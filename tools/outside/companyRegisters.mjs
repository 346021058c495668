const kiln = {
  organisasjonsnummer: '918273645',
  navn: 'HALDEN CERAMICS AS',
  stiftelsesdato: '2016-03-01',
  forretningsadresse: { adresse: ['Ovnsgata 4'], postnummer: '0556', poststed: 'OSLO', landkode: 'NO' },
}
const potters = {
  title: 'LEITH POTTERS LTD',
  company_number: 'SC000001',
  address: { premises: '7', address_line_1: 'Shore Place', locality: 'Edinburgh', postal_code: 'EH6 6SW' },
}

/** Public registers of companies. "broken" is a name at which they fail. */
export default {
  answers: { 'data.brreg.no': undefined, 'api.company-information.service.gov.uk': undefined },
  receive({ url, headers }, path) {
    const { searchParams } = new URL(url, 'http://outside')
    const text = (searchParams.get('navn') ?? searchParams.get('q') ?? '').toLowerCase()
    if (text === 'broken') return { status: 500, body: {} }
    if (path.startsWith('api.')) {
      if (headers.authorization !== `Basic ${btoa('kiln:')}`) return { status: 401, body: {} }
      return { body: { items: potters.title.toLowerCase().includes(text) ? [potters] : [] } }
    }
    if (/\/\d{9}$/.test(path)) return path.endsWith('918273645') ? { body: kiln } : { status: 404, body: {} }
    return { body: kiln.navn.toLowerCase().includes(text) ? { _embedded: { enheter: [kiln] } } : {} }
  },
}
