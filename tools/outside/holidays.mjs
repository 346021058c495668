/** Public holidays of a country, as a public service gives them. It knows Japan, and no country called XX. */
export default {
  answers: { 'holidays.example': undefined },
  receive: ({ url }) => {
    const [, year, country] = /PublicHolidays\/(\d+)\/(\w+)/.exec(url) ?? []
    if (country !== 'JP') return { status: 404, body: {} }
    return { body: [{ date: `${year}-01-01`, localName: '元日', name: "New Year's Day" }] }
  },
}
