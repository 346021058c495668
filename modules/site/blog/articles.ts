/**
 * Holds the articles of the blog as plain data, together with the categories they may have. The
 * pages are derived from it: each entry gets its own address, its place in the list and its texts
 * from here, so a new article needs no change elsewhere. The order of the categories is also the
 * order of the headings on the list page. The const assertion keeps the names as literal types,
 * which the type of an article builds on.
 */
export const BLOG_CATEGORIES = ['Strategy', 'Product', 'Guides', 'Industry', 'Engineering'] as const

/**
 * One article as the list, the article page and the page descriptions read it. All fields are
 * required, and the texts exist in one language only.
 */
export type BlogArticle = {
  /**
   * Becomes the end of the address, so 'begin-with-one-tool' is found at
   * /blog/begin-with-one-tool. It must be unique and fit into an address as it stands, for nothing
   * encodes it. Changing it breaks links that exist already.
   */
  slug: string
  /**
   * Only names from the list above compile here. A new category has to be added there first, or
   * its articles would have no heading to stand under.
   */
  category: (typeof BLOG_CATEGORIES)[number]
  /**
   * Shown in the list and at the top of the article, and used as the title of the page.
   */
  title: string
  /**
   * Used three times: in the list, under the title of the article, and as the description of the
   * page. The list prints it as it is, so marks for bold words or links would be visible there.
   */
  summary: string
  /** With links and bold words. */
  paragraphs: string[]
}

/**
 * Within a category, articles appear in the order in which they stand here. In the paragraphs two
 * asterisks enclose bold words, and a link is written as its text in square brackets followed by a
 * path in round ones. Paths inside the site begin with a slash.
 */
export const blogArticles: BlogArticle[] = [
  {
    slug: 'begin-with-one-tool',
    category: 'Strategy',
    title: 'Begin with one tool',
    summary: 'Nobody changes everything at once. Here is how to choose what comes first.',
    paragraphs: [
      'A company that changes all its tools on one day has a bad week. A company that changes one has a good afternoon, and knows more when the next one is due.',
      '**Take the tool that people complain about.** They will forgive the first days, because they want it gone. The one that everybody likes can stay longest.',
      '**Look at what passes between tools.** Where somebody copies names or amounts from one program into the next, two of them should become one. Invoicing and customers are often such a pair: [see what changes](/category/invoicing).',
      '**Keep the old one readable.** Export what is in it before you cancel. For most tools [the steps are the same](/compare).',
      'After a month, ask the people who use it whether they would go back. If they would not, take the next one.',
    ],
  },
  {
    slug: 'an-invoice-should-know-its-order',
    category: 'Product',
    title: 'An invoice should know its order',
    summary: 'Why the same customer is never typed twice here.',
    paragraphs: [
      'An order begins as a conversation. It becomes a quote, an agreement, a delivery and an invoice, and in the end a line on a bank statement. In most companies each of these is written anew.',
      'Each time, something can differ: a price from last year, an address that has moved, a discount that somebody promised. **Customers notice such things first**, and they ask.',
      'So each paper here carries along what it was made from. The invoice takes its lines from the accepted quote, and asks only for what was shipped. The payment finds the invoice by its number and amount, and somebody confirms it.',
      'See it in [Invoicing](/products/invoicing), or follow [the whole way of an order](/use-cases/from-offer-to-payment).',
    ],
  },
  {
    slug: 'leave-a-spreadsheet-in-an-afternoon',
    category: 'Guides',
    title: 'Leave a spreadsheet in an afternoon',
    summary: 'Five steps from a table with customers to a list that everybody can use.',
    paragraphs: [
      '**Copy the file, and work on the copy.** The first one stays as it is, in case something is missing later.',
      '**Give each column one meaning.** If a cell holds a name and a telephone number, make two columns. If notes say "call in May", make that a task afterwards.',
      '**Remove duplicates.** Sort by name, then by email address. Those that you miss are found later, too: customers can be merged.',
      '**Import ten rows first.** Look at them, correct the columns, and delete them again. Then bring in all.',
      '**Close the table.** Write into its first line where the list is now. A spreadsheet that stays open is used, and then there are two truths. More about the difference: [Contact Spreadsheet or Zorvex](/compare/crm/contact-spreadsheet-vs-zorvex).',
    ],
  },
  {
    slug: 'selling-without-a-connection',
    category: 'Engineering',
    title: 'Selling without a connection',
    summary: 'How a till goes on when the network does not, and why no sale counts twice.',
    paragraphs: [
      'A shop can’t ask its customers to wait for the network. So a sale is rung up on the device, and a cash sale is finished there, too.',
      'The difficult part comes when the connection is back. The device sends what it has sold, the network fails once more in the middle, and the device sends it again. **Was that one sale, or two?**',
      'Each sale gets its number on the device, before anything is sent. The server writes sale, stock, payment and till together or not at all, and it takes a number once. Sending it ten times changes nothing.',
      'Prices may change while a till is offline. What the customer saw and paid counts, as long as the product ever had that price.',
      'The same idea carries inspections on building sites without reception. See [Point of sale](/products/epos-pos) and [Field safety](/products/field-safety).',
    ],
  },
]
