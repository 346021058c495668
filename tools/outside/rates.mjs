/** Daily exchange rates, as a public service gives them. */
export default {
  answers: { 'rates.example': undefined },
  receive: () => ({
    body: { date: new Date().toISOString().slice(0, 10), base: 'USD', rates: { EUR: 0.9, NOK: 10, AUD: 1.5 } },
  }),
}
