/** Houses and flats, as a service of listings knows them. */
export default {
  answers: { 'listings.example': undefined },
  receive: ({ url }) =>
    url.includes('search_term=7-114')
      ? {
          body: {
            values: { address: 'Storgata 4, Halden', price: 4200000, bedrooms: 3, rooms: [], note: '' },
            photos: ['https://listings.example/7-114/front.jpg', 'javascript:alert(1)'],
          },
        }
      : { status: 404, body: {} },
}
