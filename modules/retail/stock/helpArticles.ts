/*
 * Supplies two help articles for the shop, one on keeping its stock and one on refunding a
 * payment. Each pairs a translated answer with patterns for the questions it fits and links to the
 * page where the work is done, so a renamed button or page needs its wording changed here too.
 */
import type { HelpArticle } from '~/packages/core/help/helpArticle'
import { text } from '~/packages/core/text'
import { ordersAddress, stockAddress } from './stock'

/**
 * The order of words matters in the first pattern: 'stock of the shop' matches, 'shop stock' does
 * not. The stock links come from the shared addresses, while the refund link is written out.
 */
export const helpArticles: HelpArticle[] = [
  {
    id: 'count-the-shop',
    order: 222,
    topic: 'work',
    title: text('help:shopStock.title', 'Keep the stock of the shop right'),
    patterns: [
      /\b(stock|inventory|running low|count(ed)?)\b.*\b(shop|counter|item|goods)\b/i,
      /\breceive (a )?delivery\b/i,
    ],
    requiredAppIds: ['epos'],
    answer: text(
      'help:shopStock.answer',
      `Open **Retail › Stock**. **Running low** shows what to order. Click an item to correct its count: what is sold in the meantime stays subtracted.

Under **Purchase orders**, write down what you order. When it arrives, **Receive into stock** adds all of it at once.`,
    ),
    actions: [
      { label: text('help:shopStock.open', 'Open the stock'), href: stockAddress },
      { label: text('help:shopStock.orders', 'Open purchase orders'), href: ordersAddress },
    ],
  },
  {
    id: 'refund-in-the-shop',
    order: 223,
    topic: 'work',
    title: text('help:shopRefund.title', 'Refund a payment of the shop'),
    patterns: [/\b(refund|money back|return(ed)?)\b/i],
    requiredAppIds: ['epos'],
    answer: text(
      'help:shopRefund.answer',
      'Open **Retail › Reports › Payments**, choose the period, and press **Refund…** in the menu of the payment. Cash comes out of the open till. What was paid by card at the counter you also give back at the card terminal.',
    ),
    actions: [{ label: text('help:shopRefund.open', 'Open payments'), href: '/retail/reports?tab=payments' }],
  },
]
