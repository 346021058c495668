import { text } from '~/packages/core/text'
import type { HelpArticle } from './helpArticle'
import { administrators, type HelpContext } from './helpAudience'

const find = /\b(find|view|see|show|where|locate|access|open|manage|get to|go to|browse)\b/i
const create =
  /\b(create|make|new|start|build|add|set ?up|configure|write|draft|launch|send|begin|get(ting)? ?started|how do i|how to)\b/i

const isAdministrator = ({ role }: HelpContext) => administrators.includes(role ?? '')

/** What the product does and how, in the order in which people meet it. An article arrives with its page. */
export const helpArticles: HelpArticle[] = [
  {
    id: 'find-anything',
    topic: 'start',
    title: text('help:find.title', 'Find anything'),
    patterns: [/\b(search|find|palette|shortcut|look up)\b/i],
    answer: text(
      'help:find.answer',
      `Press \`⌘K\` (\`Ctrl K\` on Windows) or the magnifier in the top bar, and type a few letters.

- **Records**: companies, contacts and whatever else has a name
- **Actions**: "New Contact", "Show help"
- **Go to**: every page that you may open

Arrow keys choose, Enter opens. On a page with a list, \`/\` goes to its own search field.`,
    ),
  },
  {
    id: 'add-something',
    topic: 'start',
    title: text('help:plus.title', 'Make something new'),
    patterns: [/\b(plus|quick create|create something|new record)\b/i],
    answer: text(
      'help:plus.answer',
      'Press **+** in the top bar, or `C` on the keyboard, and choose what to make. What you made last stands first. The list holds only what you may create in this workspace.',
    ),
  },
  {
    id: 'invite-people',
    topic: 'team',
    title: text('help:invite.title', 'Invite people to your workspace'),
    patterns: [
      /\b(invit\w*|add|bring in|new)\b/i,
      /\b(invit\w*|member|members|people|colleagues?|team ?mates?|user|users|team)\b/i,
    ],
    answer: (context) =>
      isAdministrator(context)
        ? text(
            'help:invite.answer',
            `1. Open **Settings › Team** and choose **Invitations**
2. Type the address of your colleague and choose a role
3. Press **Send invitation**

The mail holds a link that works for seven days. Until then you can send it again or withdraw it in the same place.`,
          )
        : text(
            'help:invite.answerMember',
            'Owners and administrators invite people. Ask one of them to open **Settings › Team › Invitations**.',
          ),
    actions: (context) =>
      isAdministrator(context)
        ? [{ label: text('help:invite.open', 'Open invitations'), href: '/settings/team?tab=invitations' }]
        : [],
  },
  {
    id: 'roles',
    topic: 'team',
    title: text('help:roles.title', 'What each role may do'),
    patterns: [/\b(roles?|permissions?|rights?|access level|allowed)\b/i],
    answer: text(
      'help:roles.answer',
      `- **Owner** and **Admin** may do everything, and decide about people and settings
- **Editor** works in every module except finance and people's records
- **Viewer** reads assets, knowledge, projects and customers
- **HR admin** and **Billing admin** manage people or finance, and otherwise work like an editor

A page that you may not open is not in your navigation.`,
    ),
    actions: (context) =>
      isAdministrator(context) ? [{ label: text('help:roles.open', 'Open the team'), href: '/settings/team' }] : [],
  },
  {
    id: 'switch-workspace',
    topic: 'start',
    title: text('help:switch.title', 'Switch between workspaces'),
    patterns: [/\b(workspaces?|company|companies)\b/i, /\b(switch|change|other|another|between|second)\b/i],
    answer: text(
      'help:switch.answer',
      'Press the name of the workspace at the start of the top bar and choose another one. Where the page you are on exists there too, you stay on it.',
    ),
  },
  {
    id: 'add-contact',
    topic: 'customers',
    title: text('help:contact.title', 'Add a contact'),
    patterns: [create, /\b(contacts?|customers?|clients?|person)\b/i],
    requiredPermission: 'crm',
    answer: text(
      'help:contact.answer',
      `1. Open **Customers › Contacts** and press **New Contact**
2. Type name and mail address. If the address is known already, you see whose it is
3. Choose the company, or make it from the same field

Everything else is filled in on the contact's own page: click a value and type.`,
    ),
    actions: [{ label: text('help:contact.open', 'New Contact'), href: '/customers/contacts?new' }],
  },
  {
    id: 'find-contact',
    topic: 'customers',
    title: text('help:contacts.title', 'Find and filter contacts'),
    patterns: [find, /\b(contacts?|customers?|clients?)\b/i],
    requiredPermission: 'crm',
    answer: text(
      'help:contacts.answer',
      'Open **Customers › Contacts**. Search by name or address, and narrow the list with **Filter**. The address of the page holds search and filters: copy it, and a colleague sees the same list.',
    ),
    actions: [{ label: text('help:contacts.open', 'Open contacts'), href: '/customers/contacts' }],
  },
  {
    id: 'add-company',
    topic: 'customers',
    title: text('help:company.title', 'Add a company'),
    patterns: [create, /\b(company|companies|organi[sz]ations?|business|businesses|account)\b/i],
    requiredPermission: 'crm',
    answer: text(
      'help:company.answer',
      `1. Open **Customers › Companies** and press **New Company**
2. Type the name and, if there is one, the website. A company with the same website is shown before there are two

Its page then gathers its people and everything that happened with them.`,
    ),
    actions: [{ label: text('help:company.open', 'New Company'), href: '/customers/companies?new' }],
  },
  {
    id: 'add-deal',
    topic: 'customers',
    title: text('help:deal.title', 'Keep a deal up to date'),
    patterns: [/\b(deals?|pipeline|sales?|opportunit(y|ies)|close date|stage)\b/i],
    requiredPermission: 'crm',
    answer: text(
      'help:deal.answer',
      `**Customers › Deals** shows what you may sell, how far each sale has come and what it is worth.

- **New Deal** asks for a name, the customer, the value and the day on which it should close
- Drag its card to another stage, or choose **Move to** in the menu of the card
- On the page of a deal, click a value to change it
- A deal that is late is marked, so that nobody forgets to ask`,
    ),
    actions: [{ label: text('help:deal.open', 'New Deal'), href: '/customers/deals?new' }],
  },
  {
    id: 'write-invoice',
    topic: 'customers',
    title: text('help:invoice.title', 'Write an invoice'),
    patterns: [/\b(invoices?|bill|billing)\b/i],
    // Whoever asks for it mostly speaks of a customer as well.
    priority: 11,
    requiredPermission: 'sales',
    answer: text(
      'help:invoice.answer',
      `1. Press **+** in the top bar and choose **Invoice**
2. Choose the customer, and write down what they bought: the sums follow as you type
3. Press **Save draft**. The invoice gets its number then

A draft can be changed and deleted on its page. **Customers › Invoices** shows what is still to be paid, and what is late.`,
    ),
    actions: [{ label: text('help:invoice.open', 'New Invoice'), href: '/customers/invoices?new' }],
  },
  {
    id: 'begin-design',
    topic: 'create',
    title: text('help:design.title', 'Begin a design'),
    patterns: [/\b(designs?|posters?|menus?|flyers?|slides?|presentations?|social posts?|labels?)\b/i],
    requiredPermission: 'create',
    answer: text(
      'help:design.answer',
      `Open **Create** and choose what it is to become: a design such as a poster or a label, a presentation, or a social post. Everything you do is saved as you go.

A PDF, an SVG or a picture can be the beginning too: it opens as a design whose parts you can move.`,
    ),
    actions: [{ label: text('help:design.open', 'Open Create'), href: '/create' }],
  },
  {
    id: 'find-project',
    topic: 'create',
    title: text('help:project.title', 'Find a project again, or bring it back'),
    patterns: [
      /\b(projects?|designs?|documents?|files?)\b/i,
      /\b(find|lost|deleted|bin|restore|recover|bring back|where)\b/i,
    ],
    requiredPermission: 'create',
    answer: text(
      'help:project.answer',
      'Everything that was designed, written or filmed stands in **Create › My Projects**. Search by name, or choose a kind. What was deleted waits there under **Bin**: press **Restore**.',
    ),
    actions: [{ label: text('help:project.open', 'Open projects'), href: '/create/projects' }],
  },
  {
    id: 'catch-up',
    topic: 'work',
    title: text('help:catchUp.title', 'Catch up with what happened'),
    patterns: [/\b(notifications?|news|catch up|mentions?|mentioned|missed|bell|unread)\b/i],
    answer: text(
      'help:catchUp.answer',
      `The bell opens **Catch Up** over any page: mentions, approvals and news from your work, urgent things first.

- Click an entry to go to what it speaks of, also in another workspace
- \`J\` and \`K\` move through the list, \`E\` marks an entry as done`,
    ),
  },
  {
    id: 'answer-approvals',
    topic: 'work',
    title: text('help:approvals.title', 'Answer an approval'),
    patterns: [/\b(approvals?|approve|reject|sign ?off)\b/i],
    answer: text(
      'help:approvals.answer',
      'Whatever waits for your word stands in **Home › Approvals**, with who asks and why. Press **Approve**, or **Decline** with a reason. Earlier answers stay below.',
    ),
    actions: [{ label: text('help:approvals.open', 'Open approvals'), href: '/essentials/flow/approvals' }],
  },
  {
    id: 'own-profile',
    topic: 'account',
    title: text('help:profile.title', 'Change your photo, name or language'),
    patterns: [/\b(profile|photo|avatar|my name|job title|language|norwegian|translate the app)\b/i],
    answer: text(
      'help:profile.answer',
      'Open **Settings › Profile**. A new photo and another language hold at once; name, job title and phone after **Save changes**.',
    ),
    actions: [{ label: text('help:profile.open', 'Open your profile'), href: '/settings/profile' }],
  },
  {
    id: 'my-tasks',
    topic: 'work',
    title: text('help:tasks.title', 'Plan your tasks'),
    patterns: [/\b(tasks?|to-?dos?|reminders?|my work|due)\b/i],
    requiredPermission: 'projects',
    answer: text(
      'help:tasks.answer',
      `**My Work** lists your tasks by the day on which they are due, late ones first.

- Type into the line at the top and press Enter for a new task
- Click a day to move the task, a face to give it to somebody else
- Tick it when it is done`,
    ),
    actions: [{ label: text('help:tasks.open', 'Open my work'), href: '/essentials/flow/dashboard' }],
  },
  {
    id: 'plan-meeting',
    topic: 'work',
    title: text('help:meeting.title', 'Plan a meeting'),
    patterns: [/\b(meetings?|appointments?|meet)\b/i],
    requiredAppIds: ['meetings'],
    answer: text(
      'help:meeting.answer',
      `1. Press **+** in the top bar and choose **Meeting**
2. Say when it is, who should come, and where: a place, or the address of a call
3. Press **Create meeting**. Everybody who is asked finds it on their **Home** and in **Catch up**

Click the meeting on Home to change it, or to call it off. Its people are told.`,
    ),
    actions: [{ label: text('help:meeting.open', 'New Meeting'), href: '/home?meeting=new' }],
  },
  {
    id: 'work-offline',
    topic: 'work',
    title: text('help:offline.title', 'Work without a connection'),
    patterns: [/\b(offline|connection|no internet|train|plane|sync\w*)\b/i],
    answer: text(
      'help:offline.answer',
      `What you change without a connection is kept in this browser and sent as soon as the connection is back. The amber number in the top bar counts what waits.

Before a journey, open **Settings › Offline & sync** and press **Download workspace**, so that lists open without a connection too.`,
    ),
    actions: [{ label: text('help:offline.open', 'Open offline & sync'), href: '/settings/offline' }],
  },
  {
    id: 'arrange-navigation',
    topic: 'team',
    title: text('help:navigation.title', 'Arrange the navigation'),
    patterns: [/\b(navigation|side ?bar|menu|entries)\b/i],
    requiredRoles: administrators,
    answer: text(
      'help:navigation.answer',
      'Administrators choose in **Settings › Navigation** which pages the team sees, and in which order. Drag an entry to move it, or switch it off.',
    ),
    actions: [{ label: text('help:navigation.open', 'Arrange the navigation'), href: '/settings/navigation' }],
  },
  {
    id: 'dark-theme',
    topic: 'account',
    title: text('help:theme.title', 'Choose a light or dark theme'),
    patterns: [/\b(dark|light|theme|bright|night|colou?r scheme)\b/i],
    answer: text(
      'help:theme.answer',
      'Press your name at the foot of the navigation, then **Theme**. "Like the system" follows your device.',
    ),
  },
  {
    id: 'sign-out',
    topic: 'account',
    title: text('help:signOut.title', 'Sign out'),
    patterns: [/\b(sign|log) ?(out|off)\b/i],
    answer: text(
      'help:signOut.answer',
      'Press your name at the foot of the navigation, then **Sign out**. All tabs of this browser follow, and nothing of the workspace stays in them.',
    ),
  },
  {
    id: 'new-password',
    topic: 'account',
    title: text('help:password.title', 'Set a new password'),
    patterns: [/\b(passwords?|forgot\w*)\b/i],
    answer: text(
      'help:password.answer',
      'Sign out, press **Forgot password?** on the sign-in page and type your address. The link in the mail opens the page on which you choose a new one.',
    ),
  },
  {
    id: 'report-problem',
    topic: 'start',
    title: text('help:report.title', 'Report a problem or ask a person'),
    patterns: [
      /\b(bug|broken|problem|support|report|feedback|complain|human|contact you|not working|doesn'?t work)\b/i,
    ],
    answer: text(
      'help:report.answer',
      'Press **Report or ask** below. You can add a picture of the page; the recent errors of this browser go along with a problem. The answer, and how far we are, stand under **Settings › My Support**.',
    ),
    actions: [{ label: text('help:report.answers', 'Open My Support'), href: '/settings/tickets' }],
  },
]
