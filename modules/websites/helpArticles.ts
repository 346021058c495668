/*
 * Holds the help articles on building a website, returning to an earlier state, publishing,
 * selling and making pages from a table. It is plain data: each article joins translatable words
 * with patterns that recognise its subject, the permission it requires and a link to where the
 * task starts. The feature declaration imports the list on demand, so these long texts are not
 * part of the code that loads with the navigation.
 */
import type { HelpArticle } from '~/packages/core/help/helpArticle'
import { text } from '~/packages/core/text'

/**
 * Patterns ignore case and match whole words. Those with .* also need their words in that order:
 * "publish my website" fits publish-website, "my website, publish it" does not. One sentence can
 * fit several articles, as the first of these also fits build-website through the word "website"
 * alone. Names in bold repeat labels on the screen, so renaming a button or tab means changing the
 * answer too. In the answers written over several lines, the blank lines are part of the text and
 * separate its paragraphs.
 */
export const helpArticles: HelpArticle[] = [
  {
    id: 'build-website',
    order: 135,
    topic: 'create',
    title: text('help:website.title', 'Build a website'),
    patterns: [/\b(websites?|web ?pages?|home ?pages?|landing pages?)\b/i],
    requiredPermission: 'create',
    answer: text(
      'help:website.answer',
      `Open **Create** and choose **Website**. Click a block under **Add**, or drag it onto the page, and replace its words with yours. **Generate with AI** writes a whole part as you describe it. Images come from your device, the brand or your files.

Choose **Phone** at the top to change what looks different there: the desktop stays as it is. Under **Pages** you add pages and put them in order. **Share** gives others a link on which they can click through all of them.

Colleagues can build at the same time. You see who is on which page, and as long as you work on different ones, everybody’s changes are kept.`,
    ),
    actions: [{ label: text('help:website.open', 'New website'), href: '/create/website-editor?mode=blank' }],
  },
  {
    id: 'earlier-page',
    order: 136,
    topic: 'create',
    title: text('help:earlierPage.title', 'Return to an earlier state of a page or email'),
    patterns: [/\b(earlier|previous|old|former|yesterday)\b.*\b(state|version|page|website|newsletter)\b/i],
    requiredPermission: 'create',
    answer: text(
      'help:earlierPage.answer',
      'Open the website or newsletter, and **History** at the side. Click a state to look at it, give it a name with the pencil, or choose **Restore**. What you have now stays in the history, and **Undo** brings it back.',
    ),
    actions: [{ label: text('help:earlierPage.open', 'Open websites'), href: '/create/projects?kind=website' }],
  },
  {
    id: 'publish-website',
    order: 137,
    topic: 'customers',
    title: text('help:publishSite.title', 'Put a website online'),
    patterns: [
      /\b(publish|online|offline|domain|address)\b.*\b(websites?|site|page)\b/i,
      /\b(buy|renew)\b.*\bdomain\b/i,
    ],
    requiredPermission: 'website',
    answer: text(
      'help:publishSite.answer',
      `Press **Publish** in the website editor and choose an address. Visitors see what you change later only after **Publish changes**, and with **Take offline** they read that the website is offline.

Under **Customers**, **Websites**, the tab **Domain** finds an address of your own, such as company.example.`,
    ),
    actions: [{ label: text('help:publishSite.open', 'Open websites'), href: '/customers/websites' }],
  },
  {
    id: 'website-shop',
    order: 138,
    topic: 'customers',
    title: text('help:siteShop.title', 'Sell on a website'),
    patterns: [/\b(web ?shop|online shop|storefront|cart)\b/i, /\bsell\b.*\b(online|website)\b/i],
    requiredPermission: 'website',
    answer: text(
      'help:siteShop.answer',
      `Open the website under **Customers**, **Websites**, and switch the **Shop** on. Add products, then drag **Products** from the group **Shop** onto a page. An administrator connects Stripe under **Payments**.

Prices and stock on the page are always those of the shop, without publishing again. What visitors have paid for appears under **Orders**.`,
    ),
    actions: [{ label: text('help:siteShop.open', 'Open websites'), href: '/customers/websites' }],
  },
  {
    id: 'pages-from-table',
    order: 139,
    topic: 'create',
    title: text('help:dataPages.title', 'Make many pages from a table'),
    patterns: [/\b(pages?|websites?)\b.*\b(table|spreadsheet|csv|excel|rows?)\b/i],
    requiredPermission: 'create',
    answer: text(
      'help:dataPages.answer',
      'Open the website and **Data pages** at the side. Mark the texts and images that differ from page to page, or take those that are proposed. **Make pages from a table** then fills them from a CSV or Excel file, one page for each row, and you look through them before they are added.',
    ),
    actions: [{ label: text('help:dataPages.open', 'Open websites'), href: '/create/projects?kind=website' }],
  },
]
