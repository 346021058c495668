/**
 * Holds the texts about kinds of software, such as CRM or invoicing, and about the tools that
 * people may use for them now. It is plain data, set up once on import. Competitors are nested in
 * their category, so their address needs both slugs: ProductPage finds the category that its
 * product names, takes the first competitor and links to /replace/crm/stand-alone-crm, for
 * example. The texts here are English, and ProductPage passes a category through localizeCategory
 * before using it. The compiler checks that required fields are there, but not that slugs are
 * unique or that entries stand in a useful order.
 */
export type SiteCompetitor = {
  /**
   * Last part of the address under /replace, after the slug of the category. It is written by
   * hand, and the entries below follow their name in it: 'Print, Sign and Scan' is
   * print-sign-and-scan. A change here changes an address that bookmarks and other websites may
   * hold. openPage also takes a competitor from addresses under /vs, where no category stands
   * beside it. So a slug should mean one tool in the whole list, not just in its category, as it
   * does now: contact-spreadsheet, stock-spreadsheet, task-spreadsheet and staff-spreadsheet are
   * four different ones.
   */
  slug: string
  /**
   * Names a kind of tool and not a brand. ProductPage puts it, once localized, into 'Coming from
   * {{tool}}?', so it has to work as a noun in the middle of a sentence: no article, no period, as
   * in 'Coming from Cash Register?'. The words have capitals like a title. The name takes no part
   * in an address, so its wording can change while the slug stays.
   */
  name: string
  /**
   * Says what the tool is, in a phrase that ends with a period but has no main verb, such as 'A
   * machine with keys, a drawer and a roll of paper.' The description of a category differs from
   * this, as it is a whole sentence. What speaks for the tool belongs in fits, which addresses the
   * reader, and the comparison in differences, which has a cell for either side.
   */
  description: string
  /** When somebody is well served with it. */
  fits: string
  /** What is done how there, and how here. */
  differences: [subject: string, there: string, here: string][]
}

/**
 * One kind of software, with its own texts and the tools that it is compared with. The tie to the
 * products is held on their side: a product names a category by its slug, and a category knows
 * nothing of its products. ProductPage searches the list with find, so the first entry would win
 * if two had the same slug. A slug that no entry has gives undefined there and no error. Renaming
 * a category without its products would therefore show only in a missing 'Coming from' paragraph,
 * not in a failed build.
 */
export type SiteCategory = {
  /**
   * The key by which ProductPage finds the category, and the part of the address that follows
   * /replace. It cannot be worked out from the name: 'Projects' has project-management, 'Design'
   * has design-software and 'Websites' has website-builder. Whoever changes it has to change the
   * category of the products that point to it as well. It is not the slug of a product, even where
   * both are the same word: /products/crm is made from the slug of the product,
   * /replace/crm/stand-alone-crm from this one.
   */
  slug: string
  /**
   * The short form, for places where it is clear already that software is meant: 'CRM', 'POS',
   * 'Projects'. It is kept as a text of its own because the slug has lost what it would need: 'hr'
   * and 'pos' give no hint of their capitals, and 'chat-meetings' lacks the 'and' of 'Chat and
   * meetings'. Nothing is looked up by it in ProductPage, so a new wording breaks no link there.
   */
  name: string
  /**
   * The full form, which can stand alone. It is not the name with 'software' behind it: that would
   * give 'POS software', 'Projects software' and 'Websites software', where the entries say
   * 'Point-of-sale software', 'Project management software' and 'Website builders'. For PDF tools
   * both forms are the same. Some are plural, such as 'Website builders' or 'PDF tools', and
   * others are not, so a sentence built around this text cannot count on a verb like 'is' or
   * 'helps' to fit.
   */
  displayName: string
  /**
   * One whole sentence that explains the kind of software to somebody who has never used it. It
   * begins with its own subject, as in 'A helpdesk gathers what customers ask, and shows who
   * answers it.', so it needs no heading before it to be understood. It speaks of such software in
   * general. What this product does about it belongs in zorvexFeatures, and how it differs from a
   * certain tool in the differences of that competitor.
   */
  description: string
  /**
   * A short claim without a period, such as 'One count of every item'. It does not name the
   * software, so it needs the name or displayName near it: 'Agreed, signed, found again' alone
   * does not tell that signatures are meant. The entries below write it before the description,
   * though the type has it after. That makes no difference, because fields are read by name and
   * the compiler does not look at their order.
   */
  tagline: string
  /**
   * May be missing, and of the sixteen categories only CRM has it. Code that shows it has to check
   * for undefined first, since a template string would print that as a word. An entry without such
   * a text simply leaves the key out. Where it is given, it goes further than the description and
   * speaks of this product: for CRM it says that email, calendar and invoices hold most of the
   * facts already, so that nobody has to copy them.
   */
  uniqueIntro?: string
  /**
   * What this product brings to the category, as phrases without a period. The entries have four
   * of them, but the type asks for no number, so a layout for exactly four would rest on habit
   * alone. ProductPage does not read this list: under 'Also included' it shows the features of the
   * product, so a change here does not reach that page. The phrases have no ids. Keep them
   * different within an entry, as the text itself is all that can serve as a key when they are
   * drawn.
   */
  zorvexFeatures: string[]
  /**
   * Questions and answers in the order in which they are to be read, two for each category at
   * present. Both halves sit in one object, so a question keeps its answer when the list is sorted
   * anew or shortened. The answers are statements about what the product does, such as 'Cash sales
   * go on, and arrive once it is back.', and have to change when that does. They are plain
   * strings, with no room for a link or for emphasis.
   */
  faq: { q: string; a: string }[]
  /** Kinds of tools that people have now. */
  competitors: SiteCompetitor[]
}

/**
 * Position carries meaning here. The first competitor is the one that ProductPage names: with
 * 'Contact Spreadsheet' ahead of 'Stand-alone CRM', its link would lead to
 * /replace/crm/contact-spreadsheet. In differences the cells are subject, there, here. All three
 * are strings, so the compiler does not notice when two are swapped, and ['Price', 'By document or
 * person', 'Part of your workspace'] would then credit the wrong side. Apostrophes in the texts
 * are curly, because a straight one would end the single-quoted string.
 */
export const siteCategories: SiteCategory[] = [
  {
    slug: 'crm',
    name: 'CRM',
    displayName: 'CRM software',
    tagline: 'Customers, with all that happened',
    description: 'A CRM keeps who your customers are, what you talked about, and what you might sell next.',
    uniqueIntro:
      'Most of what a CRM wants to know is in your email, calendar and invoices already. Here you don’t have to copy it.',
    zorvexFeatures: [
      'Deals on a board, with their value',
      'Email, calls and meetings in one history',
      'Proposals and invoices from the deal',
      'Requests found in your email',
    ],
    faq: [
      { q: 'Can I bring my customers along?', a: 'Yes. Import a file, and see what can come in before it does.' },
      { q: 'Who sees the deals?', a: 'Everybody to whom you give the right to see customers.' },
    ],
    competitors: [
      {
        slug: 'stand-alone-crm',
        name: 'Stand-alone CRM',
        description: 'A program for sales alone, beside your email, your invoices and your calendar.',
        fits: 'You have a large sales team with processes of its own, and people who look after the program.',
        differences: [
          ['Invoices', 'In another program, by a connection', 'Made from the deal'],
          ['Email', 'Copied there by an extension', 'In the history by itself'],
          ['Support', 'Seen only by its own team', 'Tickets are shown beside the deal'],
        ],
      },
      {
        slug: 'contact-spreadsheet',
        name: 'Contact Spreadsheet',
        description: 'A table with names, addresses and a column for notes.',
        fits: 'You are alone, and know each of your customers.',
        differences: [
          ['History', 'What somebody remembered to write', 'Email, calls and invoices by date'],
          ['Working together', 'The last one to save wins', 'Everybody sees changes at once'],
          ['Follow-ups', 'In your head', 'As tasks with a day'],
        ],
      },
    ],
  },
  {
    slug: 'erp',
    name: 'ERP',
    displayName: 'ERP software',
    tagline: 'One count of every item',
    description: 'An ERP joins orders, purchasing, stock and production, so that all of them count the same goods.',
    zorvexFeatures: [
      'Sales and purchase orders',
      'Stock with lots and costs',
      'Recipes for what you make',
      'Bills from what was shipped',
    ],
    faq: [
      { q: 'Do I need all of it at once?', a: 'No. Begin with orders, and switch stock or production on later.' },
      { q: 'Does the web shop use the same stock?', a: 'Yes, and so does the till.' },
    ],
    competitors: [
      {
        slug: 'legacy-erp-suite',
        name: 'Legacy ERP Suite',
        description: 'A large system, set up by consultants, that fits companies with departments for each step.',
        fits: 'You run several factories, with rules that only a system of your own can follow.',
        differences: [
          ['Start', 'A project with consultants', 'Import your items and begin'],
          ['Changes', 'Ordered from a partner', 'Made in the settings'],
          ['People', 'A few trained users', 'Everybody, as far as you let them'],
        ],
      },
      {
        slug: 'stock-spreadsheet',
        name: 'Stock Spreadsheet',
        description: 'A table that says how much there is, as long as everybody keeps it.',
        fits: 'You have few items, and one person who takes them from the shelf.',
        differences: [
          ['Sales', 'Taken out by hand', 'Taken out with each sale'],
          ['Orders', 'Written when something is gone', 'Proposed before it runs out'],
          ['Costs', 'Guessed', 'Known for each delivery'],
        ],
      },
    ],
  },
  {
    slug: 'helpdesk',
    name: 'Helpdesk',
    displayName: 'Helpdesk software',
    tagline: 'No question gets lost',
    description: 'A helpdesk gathers what customers ask, and shows who answers it.',
    zorvexFeatures: [
      'Email, chat and forms in one list',
      'What the customer bought, beside the question',
      'A bot that hands over to people',
      'Answers kept as articles',
    ],
    faq: [
      { q: 'Can customers still write emails?', a: 'Yes. They notice no difference, and get an answer by email.' },
      {
        q: 'Does the bot make things up?',
        a: 'It answers from what you have written down, and hands over where that says nothing.',
      },
    ],
    competitors: [
      {
        slug: 'shared-inbox',
        name: 'Shared Inbox',
        description: 'A mailbox that several people open with the same password.',
        fits: 'Two people answer a few messages a day, and sit beside each other.',
        differences: [
          ['Who answers', 'Whoever opens it first, sometimes two', 'One person, seen by all'],
          ['Old questions', 'Found by searching', 'In the history of the customer'],
          ['Late answers', 'Noticed when somebody complains', 'Marked before they are late'],
        ],
      },
      {
        slug: 'stand-alone-helpdesk',
        name: 'Stand-alone Helpdesk',
        description: 'A program for support alone, paid for each person who answers.',
        fits: 'You run a large support team in shifts, with goals for each minute.',
        differences: [
          ['Orders and invoices', 'Looked up elsewhere', 'Beside the question'],
          ['Colleagues', 'Need a seat to help', 'Help from where they are'],
          ['Refunds', 'Asked for by email', 'Made from the order'],
        ],
      },
    ],
  },
  {
    slug: 'pos',
    name: 'POS',
    displayName: 'Point-of-sale software',
    tagline: 'Counter, kitchen and stock agree',
    description: 'A point of sale rings up what you sell, and tells kitchen, stock and books.',
    zorvexFeatures: [
      'Sells without a connection',
      'Tables, kitchen and online orders',
      'Stock counts itself',
      'The books know each closed till',
    ],
    faq: [
      { q: 'What do I need for it?', a: 'A tablet or computer with a browser. Cards are taken at your own terminal.' },
      { q: 'What if the connection is gone?', a: 'Cash sales go on, and arrive once it is back.' },
    ],
    competitors: [
      {
        slug: 'cash-register',
        name: 'Cash Register',
        description: 'A machine with keys, a drawer and a roll of paper.',
        fits: 'You sell a handful of things for cash, and count them in the evening.',
        differences: [
          ['Prices', 'Changed at the machine', 'Changed once, for all tills'],
          ['Figures', 'A strip of paper', 'By hour, item and person'],
          ['Books', 'Typed from the strip', 'Written when the till is closed'],
        ],
      },
      {
        slug: 'tablet-till-app',
        name: 'Tablet Till App',
        description: 'An app for selling, with reports in an account of its own.',
        fits: 'You have one shop, and somebody else keeps its books and stock.',
        differences: [
          ['Stock', 'Of the shop alone', 'The same as that of the web shop'],
          ['Customers', 'Points in the app', 'The customers of the whole company'],
          ['Staff', 'Another list', 'Shifts and hours reach the pay'],
        ],
      },
    ],
  },
  {
    slug: 'marketing',
    name: 'Marketing',
    displayName: 'Marketing software',
    tagline: 'Say it to those it is for',
    description: 'Marketing software sends emails, posts and ads, and shows what they brought.',
    zorvexFeatures: [
      'Lists that follow conditions',
      'Newsletters in your own look',
      'Posts and ads from one plan',
      'Results down to the deal',
    ],
    faq: [
      { q: 'Who gets my emails?', a: 'Only people who want them. Whoever unsubscribes is left out everywhere.' },
      { q: 'Do I need a designer?', a: 'Templates come with your logo, colors and fonts.' },
    ],
    competitors: [
      {
        slug: 'newsletter-only-tool',
        name: 'Newsletter-Only Tool',
        description: 'A service that sends email to a list, which you bring along each time.',
        fits: 'You write once a month, to readers who are not customers.',
        differences: [
          ['Lists', 'Exported and imported', 'Your customers, always up to date'],
          ['Results', 'Opened and clicked', 'Answered and bought'],
          ['Images', 'Uploaded again', 'From your own files'],
        ],
      },
      {
        slug: 'stand-alone-marketing-suite',
        name: 'Stand-alone Marketing Suite',
        description: 'A large program for campaigns, with a copy of your customers.',
        fits: 'A team works on campaigns alone, in many countries.',
        differences: [
          ['Customers', 'A copy that has to be kept', 'The same that sales sees'],
          ['Designs', 'Made elsewhere', 'Made here, with your brand'],
          ['Budget', 'Set at each network', 'Split and capped in one place'],
        ],
      },
    ],
  },
  {
    slug: 'design-software',
    name: 'Design',
    displayName: 'Design software',
    tagline: 'Your look, whoever makes it',
    description:
      'Design software makes posters, posts, slides and labels, for people who draw and for those who don’t.',
    zorvexFeatures: [
      'Brand colors and fonts in every editor',
      'Templates with rules',
      'Several people on one page',
      'Print and screen sizes from one design',
    ],
    faq: [
      { q: 'Can I open my old files?', a: 'PDF, SVG, PowerPoint and PSD files come in with their text and layers.' },
      { q: 'Can colleagues break a template?', a: 'No. You say what may be changed in it.' },
    ],
    competitors: [
      {
        slug: 'online-template-editor',
        name: 'Online Template Editor',
        description: 'A website with many templates, which others use as well.',
        fits: 'You need a card now and then, and have no brand to follow.',
        differences: [
          ['Look', 'That of the template', 'That of your brand'],
          ['Prices and names', 'Typed', 'Filled from your lists'],
          ['Files', 'Downloaded and sent', 'In the library of the team'],
        ],
      },
      {
        slug: 'desktop-design-program',
        name: 'Desktop Design Program',
        description: 'A program for professionals, installed on their computers.',
        fits: 'You draw for print all day, and need every tool there is.',
        differences: [
          ['Colleagues', 'Ask for each change', 'Change what they may'],
          ['Versions', 'Files with long names', 'One file with its history'],
          ['Feedback', 'By email', 'Beside the place that is meant'],
        ],
      },
    ],
  },
  {
    slug: 'knowledge-base',
    name: 'Knowledge base',
    displayName: 'Knowledge base software',
    tagline: 'What one knows, all can find',
    description: 'A knowledge base keeps how things are done, and finds it again.',
    zorvexFeatures: [
      'A wiki with tables and files',
      'Answers that name their source',
      'Rights for each page',
      'Import from another wiki',
    ],
    faq: [
      { q: 'Who may read a page?', a: 'Those you choose. Answers never use a page that the person may not open.' },
      { q: 'Can customers read it, too?', a: 'Yes, the parts that you open to everybody.' },
    ],
    competitors: [
      {
        slug: 'shared-document-folder',
        name: 'Shared Document Folder',
        description: 'Documents in folders, named by whoever wrote them.',
        fits: 'You have few documents, and one person who keeps them tidy.',
        differences: [
          ['Finding', 'By the name of a file', 'By a question'],
          ['Old versions', 'Beside the new ones', 'In the history of the page'],
          ['Links', 'Break when a file moves', 'Follow the page'],
        ],
      },
      {
        slug: 'stand-alone-wiki',
        name: 'Stand-alone Wiki',
        description: 'A wiki in an account of its own, away from the work that it describes.',
        fits: 'A team of writers looks after a large handbook.',
        differences: [
          ['Rights', 'Kept a second time', 'Those of your team'],
          ['Customers and projects', 'Named', 'Linked, with what they are today'],
          ['Questions', 'Asked in the chat', 'Answered there from the wiki'],
        ],
      },
    ],
  },
  {
    slug: 'automation',
    name: 'Automation',
    displayName: 'Automation software',
    tagline: 'When this happens, do that',
    description: 'Automation does what people would do by hand each time, such as sending a file after a sale.',
    zorvexFeatures: [
      'Begins with what happens in your company',
      'Conditions and waiting times',
      'Approvals on the way',
      'A log of every run',
    ],
    faq: [
      { q: 'Do I have to write code?', a: 'No. You choose steps from a list, or describe them.' },
      { q: 'What if a step fails?', a: 'The run says where it stopped and why.' },
    ],
    competitors: [
      {
        slug: 'connector-service',
        name: 'Connector Service',
        description: 'A service that carries data from one program to the next.',
        fits: 'You use many programs that you want to keep.',
        differences: [
          ['Connections', 'One for each program', 'None within Zorvex'],
          ['Price', 'By the number of steps', 'Part of your workspace'],
          ['Faults', 'Between two programs', 'In one log'],
        ],
      },
      {
        slug: 'home-made-scripts',
        name: 'Home-Made Scripts',
        description: 'Small programs that somebody wrote, and that run somewhere.',
        fits: 'You have people who write them, and who stay.',
        differences: [
          ['Changes', 'By whoever wrote them', 'By whoever needs them'],
          ['Passwords', 'In the script', 'Kept apart'],
          ['Stops', 'Noticed later', 'Told at once'],
        ],
      },
    ],
  },
  {
    slug: 'invoicing',
    name: 'Invoicing',
    displayName: 'Invoicing software',
    tagline: 'Written once, paid sooner',
    description: 'Invoicing software writes invoices, sends them, and knows which are paid.',
    zorvexFeatures: [
      'Invoices from quotes and orders',
      'Reminders with one click',
      'Payment by card or bank',
      'Payments found on your bank account',
    ],
    faq: [
      { q: 'Can I keep my own numbers?', a: 'Yes. Say which number comes next.' },
      { q: 'What does my customer get?', a: 'A page with the invoice, a way to pay, and a PDF.' },
    ],
    competitors: [
      {
        slug: 'spreadsheet-invoicing',
        name: 'Spreadsheet Invoicing',
        description: 'Last month’s invoice, saved under another name.',
        fits: 'You write one or two invoices a month, to the same people.',
        differences: [
          ['Numbers', 'Counted by hand', 'Given in order, none twice'],
          ['Payments', 'Looked up at the bank', 'Matched to the invoice'],
          ['Sales tax', 'Added up at the end', 'Known for every day'],
        ],
      },
      {
        slug: 'online-invoice-generator',
        name: 'Online Invoice Generator',
        description: 'A form on a website that gives back a PDF.',
        fits: 'You need a single invoice today.',
        differences: [
          ['Customers', 'Typed each time', 'Chosen from your list'],
          ['Reminders', 'Yours to remember', 'Proposed when one is late'],
          ['Books', 'Typed again', 'Written by themselves'],
        ],
      },
    ],
  },
  {
    slug: 'accounting',
    name: 'Accounting',
    displayName: 'Accounting software',
    tagline: 'Books that follow the work',
    description: 'Accounting software keeps the ledger, the bank and the tax of a company.',
    zorvexFeatures: [
      'Entries from every document',
      'Bank lines that find their invoice',
      'Tax reports by region',
      'Budgets beside the real figures',
    ],
    faq: [
      { q: 'Can my accountant work there?', a: 'Yes. Invite them with the rights that they need.' },
      { q: 'Can I begin in the middle of a year?', a: 'Yes, with your opening balances.' },
    ],
    competitors: [
      {
        slug: 'desktop-accounting-program',
        name: 'Desktop Accounting Program',
        description: 'A program on the computer of whoever keeps the books.',
        fits: 'One person does all of it, and nobody else needs the figures.',
        differences: [
          ['Receipts', 'In a folder', 'With their entry'],
          ['Figures', 'When somebody sends them', 'Today’s, for those who may see them'],
          ['Sales and pay', 'Typed or imported', 'Posted by themselves'],
        ],
      },
      {
        slug: 'bookkeeping-spreadsheet',
        name: 'Bookkeeping Spreadsheet',
        description: 'Income and expenses in a table, until the accountant wants more.',
        fits: 'Your company has few payments and no employees.',
        differences: [
          ['Mistakes', 'Found at the end of the year', 'Refused when an entry does not add up'],
          ['Changes', 'Leave no trace', 'Are entries of their own'],
          ['Reports', 'Built by you', 'Ready for any period'],
        ],
      },
    ],
  },
  {
    slug: 'project-management',
    name: 'Projects',
    displayName: 'Project management software',
    tagline: 'What is next, and whose it is',
    description: 'Project management shows what has to be done, by whom and until when.',
    zorvexFeatures: [
      'Lists, boards and timelines',
      'Tasks beside their customer',
      'Goals for the quarter',
      'Hours that reach the invoice',
    ],
    faq: [
      { q: 'Can I invite somebody to one project?', a: 'Yes. Private projects open only to those you name.' },
      { q: 'Do I have to use all views?', a: 'No. Each person chooses their own.' },
    ],
    competitors: [
      {
        slug: 'stand-alone-task-board',
        name: 'Stand-alone Task Board',
        description: 'Cards in columns, on a website of their own.',
        fits: 'A small team works on one thing, without customers.',
        differences: [
          ['Files', 'Uploaded to each card', 'Linked from the library'],
          ['Customers', 'A name on a card', 'With their email and orders'],
          ['Hours', 'In another program', 'On the task'],
        ],
      },
      {
        slug: 'task-spreadsheet',
        name: 'Task Spreadsheet',
        description: 'A table with tasks, names and colors.',
        fits: 'You plan a single event with a few people.',
        differences: [
          ['News', 'Ask, or open it', 'Told when something is yours'],
          ['Order', 'Sorted by whoever was there last', 'By day and urgency'],
          ['Done', 'A color', 'A step that others can follow'],
        ],
      },
    ],
  },
  {
    slug: 'hr',
    name: 'HR',
    displayName: 'HR software',
    tagline: 'More time for the people',
    description: 'HR software keeps records, leave and pay, and gives each person their own.',
    zorvexFeatures: [
      'Records that few may open',
      'Leave by the rules of the country',
      'Pay runs with their entries',
      'Hiring up to the first day',
    ],
    faq: [
      { q: 'Who sees what somebody earns?', a: 'The person, and those who look after HR.' },
      { q: 'Can people ask for leave on a phone?', a: 'Yes, and their manager answers there.' },
    ],
    competitors: [
      {
        slug: 'stand-alone-hr-system',
        name: 'Stand-alone HR System',
        description: 'A program for HR, with a list of people beside that of the company.',
        fits: 'A large HR department works in many countries.',
        differences: [
          ['Accounts', 'Made a second time', 'End with the last day'],
          ['Pay', 'Sent to the accountant', 'Posted to the books'],
          ['Leave', 'In its own calendar', 'In the calendar of the team'],
        ],
      },
      {
        slug: 'staff-spreadsheet',
        name: 'Staff Spreadsheet',
        description: 'A table with names, salaries and days off.',
        fits: 'You employ one or two people.',
        differences: [
          ['Secrets', 'Open to whoever finds the file', 'Open to those who may see them'],
          ['Days off', 'Counted by hand', 'Counted by the rules'],
          ['Contracts', 'In a drawer', 'With the person, signed'],
        ],
      },
    ],
  },
  {
    slug: 'esignature',
    name: 'E-signature',
    displayName: 'E-signature software',
    tagline: 'Agreed, signed, found again',
    description: 'E-signature software has agreements signed in the browser, and proves it.',
    zorvexFeatures: [
      'Signing on any phone',
      'A fixed order, with reminders',
      'Templates filled from your records',
      'A sealed copy for everybody',
    ],
    faq: [
      { q: 'Do the others need an account?', a: 'No. They open the link in their email.' },
      { q: 'Can somebody refuse?', a: 'Yes, and you read why.' },
    ],
    competitors: [
      {
        slug: 'stand-alone-signing-service',
        name: 'Stand-alone Signing Service',
        description: 'A service to which you upload each document, and from which you get it back.',
        fits: 'You need signatures of a special legal kind.',
        differences: [
          ['Documents', 'Uploaded each time', 'Written and filled here'],
          ['After signing', 'Downloaded and filed', 'With the deal or the person'],
          ['Price', 'By document or person', 'Part of your workspace'],
        ],
      },
      {
        slug: 'print-sign-and-scan',
        name: 'Print, Sign and Scan',
        description: 'Paper, a pen and a scanner.',
        fits: 'The law asks for ink.',
        differences: [
          ['Time', 'Until everybody was at a printer', 'Until everybody has looked'],
          ['Proof', 'An image of a signature', 'Who signed, when and what'],
          ['Missing pages', 'Noticed later', 'Not possible'],
        ],
      },
    ],
  },
  {
    slug: 'website-builder',
    name: 'Websites',
    displayName: 'Website builders',
    tagline: 'Online, and in sync with the shop',
    description: 'A website builder makes pages without code, and puts them online.',
    zorvexFeatures: [
      'Blocks in your own look',
      'A shop with your real stock',
      'Forms that fill your lists',
      'Your own domain',
    ],
    faq: [
      { q: 'Can I use my domain?', a: 'Yes, or buy one here.' },
      { q: 'What do visitors see while I edit?', a: 'The page as you published it last.' },
    ],
    competitors: [
      {
        slug: 'stand-alone-site-builder',
        name: 'Stand-alone Site Builder',
        description: 'A service for websites, with a small shop and a list of visitors.',
        fits: 'Your website is all that you run online.',
        differences: [
          ['Products', 'Kept a second time', 'From your catalog'],
          ['Messages', 'Arrive as email', 'Arrive as customers and tickets'],
          ['Look', 'Set again', 'That of your brand'],
        ],
      },
      {
        slug: 'self-hosted-blog-system',
        name: 'Self-Hosted Blog System',
        description: 'A program on a server of your own, with extensions by many makers.',
        fits: 'You have somebody who keeps server and extensions up to date.',
        differences: [
          ['Updates', 'Yours to install', 'Done'],
          ['Extensions', 'Each with its own faults', 'Not needed for shop and forms'],
          ['Safety', 'As good as the oldest extension', 'Published pages run no program'],
        ],
      },
    ],
  },
  {
    slug: 'chat-meetings',
    name: 'Chat and meetings',
    displayName: 'Team chat and meetings',
    tagline: 'Talk beside the work',
    description: 'Team chat and meetings let people talk at once, and find later what was said.',
    zorvexFeatures: [
      'Channels and threads',
      'Calls from the browser',
      'Notes with what was promised',
      'Guests without an account',
    ],
    faq: [
      { q: 'Can customers join a call?', a: 'Yes, by a link and without an account.' },
      { q: 'Is everything recorded?', a: 'Nothing is, unless somebody starts it and all can see that.' },
    ],
    competitors: [
      {
        slug: 'stand-alone-team-chat',
        name: 'Stand-alone Team Chat',
        description: 'A chat beside all other programs, full of links to them.',
        fits: 'Your team lives in the chat, and likes its extensions.',
        differences: [
          ['Tasks', 'Lost between messages', 'Made from a message'],
          ['Files', 'Uploaded again', 'Those of the library'],
          ['Meetings', 'Another program', 'One click from the chat'],
        ],
      },
      {
        slug: 'group-messenger',
        name: 'Group Messenger',
        description: 'The app that everybody has on their phone anyway.',
        fits: 'You are a handful of people who also meet in private.',
        differences: [
          ['Who leaves', 'Takes the messages along', 'Loses access the same day'],
          ['Evenings', 'Work and private life in one list', 'Quiet when you say so'],
          ['Searching', 'Scrolling', 'By person, file and day'],
        ],
      },
    ],
  },
  {
    slug: 'pdf-tools',
    name: 'PDF tools',
    displayName: 'PDF tools',
    tagline: 'Open, change, sign, done',
    description: 'PDF tools change documents that were meant to be finished.',
    zorvexFeatures: [
      'Text that stays text',
      'Your brand in an old document',
      'Signatures in the browser',
      'Many letters from one table',
    ],
    faq: [
      { q: 'Where do my files go?', a: 'Into your own workspace, and nowhere else.' },
      {
        q: 'Does a changed PDF still look the same?',
        a: 'Fonts that are in the file are used where that is possible. You see the page before you save it.',
      },
    ],
    competitors: [
      {
        slug: 'online-pdf-converter',
        name: 'Online PDF Converter',
        description: 'A website that takes a file, and gives another one back.',
        fits: 'You turn one harmless file into another kind.',
        differences: [
          ['Your file', 'On somebody’s server', 'In your workspace'],
          ['Changes', 'One kind for each page', 'All in one editor'],
          ['Afterwards', 'A download', 'Shared, signed or sent'],
        ],
      },
      {
        slug: 'desktop-pdf-editor',
        name: 'Desktop PDF Editor',
        description: 'A program for PDF files, with a license for each computer.',
        fits: 'You prepare files for a printing house every day.',
        differences: [
          ['Colleagues', 'Need a license, too', 'Open the same document'],
          ['Look', 'Corrected line by line', 'Changed as a whole'],
          ['Signing', 'Sent by email', 'Asked for from the file'],
        ],
      },
    ],
  },
]
