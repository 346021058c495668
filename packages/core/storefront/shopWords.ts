/** What a website and its shop say to visitors, in the language of the site. */
const english = {
  add: 'Add to cart',
  chat: 'Chat with us',
  taxIn: 'Including {{rate}} % tax',
  soldOut: 'Sold out',
  cart: 'Cart',
  emptyCart: 'Your cart is empty.',
  goOn: 'Continue shopping',
  quantity: 'Quantity',
  change: 'Change',
  remove: 'Remove',
  total: 'Total',
  order: 'Your order',
  name: 'Name',
  email: 'Email address',
  address: 'Delivery address',
  note: 'Anything we should know?',
  pay: 'Go to payment',
  noPayments: 'This shop can not take payments at the moment.',
  only: 'Only {{count}} left: {{name}}',
  gone: 'Sold out: {{name}}',
  unpaid:
    'Too much is waiting for payment here. Pay for your earlier orders, order less, or try again in half an hour.',
  thanks: 'Thank you for your order',
  number: 'Your order number is {{number}}.',
  waiting: 'Your payment is still on its way. This page shows your order number as soon as it has arrived.',
  lookAgain: 'Look again',
  notPaid: 'This order was not paid, and nothing was charged.',
  notFound: 'This page does not exist',
  home: 'Go to the first page',
  offline: 'This website is offline',
  offlineText: 'Please come back later.',
  incomplete: 'Please enter your name, email address and delivery address.',
  failed: 'The payment could not be started. Please try again in a few minutes.',
  noForm: 'This form is closed at the moment.',
  formChanged: 'This form has changed meanwhile. Load the page again before you send it.',
  tooLarge: 'This was too large to be sent. Try it with smaller files.',
  tooMany: 'Too many messages for now. Try again in an hour.',
}
export type ShopWord = keyof typeof english

const norwegian: typeof english = {
  add: 'Legg i handlekurven',
  chat: 'Chat med oss',
  taxIn: 'Herav {{rate}} % mva.',
  soldOut: 'Utsolgt',
  cart: 'Handlekurv',
  emptyCart: 'Handlekurven er tom.',
  goOn: 'Handle videre',
  quantity: 'Antall',
  change: 'Endre',
  remove: 'Fjern',
  total: 'Totalt',
  order: 'Bestillingen din',
  name: 'Navn',
  email: 'E-postadresse',
  address: 'Leveringsadresse',
  note: 'Noe vi bør vite?',
  pay: 'Gå til betaling',
  noPayments: 'Denne butikken kan ikke ta imot betaling akkurat nå.',
  only: 'Bare {{count}} igjen: {{name}}',
  gone: 'Utsolgt: {{name}}',
  unpaid:
    'Her venter for mye på betaling. Betal for tidligere bestillinger, bestill mindre eller prøv igjen om en halv time.',
  thanks: 'Takk for bestillingen',
  number: 'Bestillingsnummeret ditt er {{number}}.',
  waiting: 'Betalingen er på vei. Siden viser bestillingsnummeret så snart den er kommet.',
  lookAgain: 'Se igjen',
  notPaid: 'Denne bestillingen ble ikke betalt, og ingenting ble belastet.',
  notFound: 'Denne siden finnes ikke',
  home: 'Gå til forsiden',
  offline: 'Dette nettstedet er frakoblet',
  offlineText: 'Kom gjerne tilbake senere.',
  incomplete: 'Skriv inn navn, e-postadresse og leveringsadresse.',
  failed: 'Betalingen kunne ikke startes. Prøv igjen om noen minutter.',
  noForm: 'Dette skjemaet er stengt for øyeblikket.',
  formChanged: 'Skjemaet er endret i mellomtiden. Last siden på nytt før du sender.',
  tooLarge: 'Dette var for stort til å sendes. Prøv med mindre filer.',
  tooMany: 'For mange meldinger akkurat nå. Prøv igjen om en time.',
}

export type ShopWords = (word: ShopWord, values?: Record<string, string | number>) => string

export function shopWords(language: string): ShopWords {
  const words = /^(no|nb|nn)\b/.test(language) ? norwegian : english
  return (word, values = {}) =>
    words[word].replaceAll(/\{\{(\w+)\}\}/g, (_, name: string) => String(values[name] ?? ''))
}
