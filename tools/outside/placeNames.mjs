/** The names of places, as a public service of maps gives them. */
export default {
  answers: { 'places.example': undefined },
  receive: () => ({ body: { address: { suburb: 'Sentrum', village: 'Å', country: 'Norway' } } }),
}
