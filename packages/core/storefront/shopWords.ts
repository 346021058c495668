import { text } from '~/packages/core/text'
import { translations } from '~/packages/core/translations'

/** What a website and its shop say to visitors, in the language of the site. */
const words = {
  add: text('shopWords:add', 'Add to cart'),
  chat: text('shopWords:chat', 'Chat with us'),
  chatClosed: text('shopWords:chatClosed', 'This chat is closed at the moment.'),
  taxIn: text('shopWords:taxIn', 'Including {{rate}}% tax'),
  soldOut: text('shopWords:soldOut', 'Sold out'),
  cart: text('shopWords:cart', 'Cart'),
  emptyCart: text('shopWords:emptyCart', 'Your cart is empty.'),
  goOn: text('shopWords:goOn', 'Continue shopping'),
  quantity: text('shopWords:quantity', 'Quantity'),
  change: text('shopWords:change', 'Change'),
  remove: text('shopWords:remove', 'Remove'),
  total: text('shopWords:total', 'Total'),
  order: text('shopWords:order', 'Your order'),
  name: text('shopWords:name', 'Name'),
  email: text('shopWords:email', 'Email address'),
  address: text('shopWords:address', 'Delivery address'),
  note: text('shopWords:note', 'Anything we should know?'),
  pay: text('shopWords:pay', 'Go to payment'),
  noPayments: text('shopWords:noPayments', 'This shop can not take payments at the moment.'),
  only: text('shopWords:only', 'Only {{count}} left: {{name}}'),
  gone: text('shopWords:gone', 'Sold out: {{name}}'),
  unpaid: text(
    'shopWords:unpaid',
    'Too much is waiting for payment here. Pay for your earlier orders, order less, or try again in half an hour.',
  ),
  thanks: text('shopWords:thanks', 'Thank you for your order'),
  sent: text('shopWords:sent', 'Your order is on its way'),
  cancelled: text('shopWords:cancelled', 'Your order is cancelled'),
  part: text('shopWords:part', 'Part of your order is cancelled'),
  moneyBack: text('shopWords:moneyBack', 'You get {{sum}} back in the way you paid. That can take a few days.'),
  number: text('shopWords:number', 'Your order number is {{number}}.'),
  waiting: text(
    'shopWords:waiting',
    'Your payment is still on its way. This page shows your order number as soon as it has arrived.',
  ),
  waitingMail: text('shopWords:waitingMail', 'You will also get your order number by email.'),
  lookAgain: text('shopWords:lookAgain', 'Look again'),
  notPaid: text('shopWords:notPaid', 'This order was not paid, and nothing was charged.'),
  notFound: text('shopWords:notFound', 'This page does not exist'),
  home: text('shopWords:home', 'Go to the first page'),
  offline: text('shopWords:offline', 'This website is offline'),
  offlineText: text('shopWords:offlineText', 'Please come back later.'),
  incomplete: text('shopWords:incomplete', 'Please enter your name, email address and delivery address.'),
  newTotal: text('shopWords:newTotal', 'Please look at the new total before you pay.'),
  newPrice: text('shopWords:newPrice', 'A price has changed meanwhile. Please look at the new total before you pay.'),
  failed: text('shopWords:failed', 'The payment could not be started. Please try again in a few minutes.'),
  noForm: text('shopWords:noForm', 'This form is closed at the moment.'),
  formChanged: text(
    'shopWords:formChanged',
    'This form has changed meanwhile. Load the page again before you send it.',
  ),
  tooLarge: text('shopWords:tooLarge', 'This was too large to be sent. Try it with smaller files.'),
  tooMany: text('shopWords:tooMany', 'Too many messages for now. Try again in an hour.'),
}
export type ShopWord = keyof typeof words

export type ShopWords = (word: ShopWord, values?: Record<string, string | number>) => string

export function shopWords(language: string): ShopWords {
  const t = translations.writeIn(language)
  return (word, values = {}) => t(words[word].key, words[word].english, values)
}
