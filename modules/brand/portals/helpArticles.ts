/*
 * Holds two help articles as plain data: one about building a portal, one about opening a shop.
 * Each ties the patterns that find it to a permission, an answer in Markdown and a button that
 * leads to the matching list of portals.
 */
import type { HelpArticle } from '~/packages/core/help/helpArticle'
import { text } from '~/packages/core/text'

/**
 * A question can fit both articles: in "sales portals" the first pattern finds `portals` and the
 * second the whole phrase. The patterns ignore case and have no `g` flag, so testing one again
 * starts from the beginning of the text.
 */
export const helpArticles: HelpArticle[] = [
  {
    id: 'build-portal',
    order: 135,
    topic: 'create',
    title: text('help:portals.title', 'Put logos, photos and documents on a page for others'),
    patterns: [/\b(portals?|press kits?|media kits?|brand pages?)\b/i],
    requiredPermission: 'assets',
    answer: text(
      'help:portals.answer',
      `Open **Brand › Portals** and press **New Portal**. The plus between two sections adds another one, and a click on the page shows what can be set there.

Visitors see the page once you press **Publish**. Later changes wait for **Publish changes**.

Under **People** you invite others by a link of their own. They also see the part for members.`,
    ),
    actions: [{ label: text('help:portals.open', 'Open Portals'), href: '/brand/portals/list' }],
  },
  {
    id: 'open-shop',
    order: 136,
    topic: 'customers',
    title: text('help:shops.title', 'Open a shop for your customers'),
    patterns: [/\b(customer shops?|shops? for customers|sales portals?|web ?shops?|online shops?)\b/i],
    requiredPermission: 'sales',
    answer: text(
      'help:shops.answer',
      `Under **Customers › Portals** press **New Portal** and choose **Shop**. Add products from your catalog, and give them another price there if you like.

Under **Access** you say whether customers need a password or an invitation. Press **Let customers in** once all is ready.

You find the orders among all others under **Customers › Orders**.`,
    ),
    actions: [{ label: text('help:shops.open', 'Open Portals'), href: '/customers/sales/portals' }],
  },
]
