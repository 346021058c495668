import { counterAddress, tillAddress } from '~/modules/retail/services/venue'
import type { HelpArticle } from '~/packages/core/help/helpArticle'
import { text } from '~/packages/core/text'

export const helpArticles: HelpArticle[] = [
  {
    id: 'sell-at-the-counter',
    order: 220,
    topic: 'work',
    title: text('help:counter.title', 'Sell at the counter'),
    patterns: [/\b(counter|point of sale|sell in the shop|cash register|ring up|barcode|scanner|park(ed)? sale)\b/i],
    requiredAppIds: ['epos'],
    answer: text(
      'help:counter.answer',
      `1. Open **Retail › Counter** and type your PIN
2. Tap what is bought, scan it, or type its name
3. Press **Pay**, choose what you are handed, and press **Finish sale**

Part of it can be paid in cash and the rest by card. **Park** leaves a sale on a table or under a name. Without a connection cash sales go on and are sent later.`,
    ),
    actions: [{ label: text('help:counter.open', 'Open the counter'), href: counterAddress }],
  },
  {
    id: 'close-the-till',
    order: 221,
    topic: 'work',
    title: text('help:till.title', 'Close the till'),
    patterns: [/\b(close|count|balance|open)\b.*\b(till|drawer|register)\b/i, /\b(float|petty cash)\b/i],
    requiredAppIds: ['epos'],
    answer: text(
      'help:till.answer',
      `Open **Retail › Till** and press **Close till**. Count the money in the drawer, the float included, and enter it. You see at once how far it is from what should be there.

What you take out for milk or change is recorded there, too: **Take money out** and **Put money in**.`,
    ),
    actions: [{ label: text('help:till.open', 'Open Till'), href: tillAddress }],
  },
  {
    id: 'let-guests-order',
    order: 222,
    topic: 'work',
    title: text('help:guestOrders.title', 'Let guests order from their phones'),
    patterns: [
      /\b(online order(s|ing)?|qr codes?|table codes?|guests? orders?|happy hour|order from (their|the) phones?)\b/i,
    ],
    requiredAppIds: ['epos'],
    answer: text(
      'help:guestOrders.answer',
      `1. Open **Retail › Online ordering** and press **Set up your store**
2. Go through the steps. You can stop after each of them, and continue later
3. Print the codes for your tables, and press **Open the store**

What guests order rings in the kitchen. With Stripe connected, they pay right away, otherwise at the venue. Prices, hours and offers follow the clock of the venue.`,
    ),
    actions: [{ label: text('help:guestOrders.open', 'Open Online ordering'), href: '/retail/ordering' }],
  },
  {
    id: 'book-a-table',
    order: 223,
    topic: 'work',
    title: text('help:tableBooking.title', 'Book a table for a guest'),
    patterns: [/\b(book|reserve|cancel)\b.*\b(table|reservation)\b/i, /\b(reservations?|queue at the door)\b/i],
    requiredAppIds: ['kitchen-tables'],
    answer: text(
      'help:tableBooking.answer',
      `Open **Retail › Reservations** and type what the guest asks for, such as “four tomorrow at eight, Nordhem Living”. Tap one of the tables that are free. “Cancel Nordhem” lists the bookings to tap.

Guests who wait at the door are under **Queue**. Press **Call**, and they get an SMS.`,
    ),
    actions: [{ label: text('help:tableBooking.open', 'Open Reservations'), href: '/retail/reservations' }],
  },
]
