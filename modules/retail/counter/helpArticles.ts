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

What you take out for milk or change belongs there, too: **Take money out** and **Put money in**.`,
    ),
    actions: [{ label: text('help:till.open', 'Open Till'), href: tillAddress }],
  },
]
