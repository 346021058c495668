import { moduleCatalogue } from '~/packages/core/rights/moduleCatalogue'
import { moduleKeys, type ModuleKey } from '~/packages/core/rights/modulePermissions'
import { text, type Text } from '~/packages/core/text'

/** What the level in a module is about, in the words that people look for. */
const subFeatures: Record<ModuleKey, Text[]> = {
  assets: [
    text('ui-settings:rights.brandKits', 'Brand kits'),
    text('ui-settings:rights.files', 'Files'),
    text('ui-settings:rights.templates', 'Templates'),
    text('ui-settings:rights.portals', 'Portals'),
  ],
  knowledge: [
    text('ui-settings:rights.wiki', 'Wiki'),
    text('ui-settings:rights.documents', 'Documents'),
    text('ui-settings:rights.meetingNotes', 'Meeting notes'),
  ],
  crm: [
    text('ui-settings:rights.contacts', 'Contacts'),
    text('ui-settings:rights.companies', 'Companies'),
    text('ui-settings:rights.deals', 'Deals'),
    text('ui-settings:rights.calls', 'Calls'),
  ],
  marketing: [
    text('ui-settings:rights.campaigns', 'Campaigns'),
    text('ui-settings:rights.segments', 'Segments'),
    text('ui-settings:rights.ads', 'Ads'),
  ],
  sales: [
    text('ui-settings:rights.proposals', 'Proposals'),
    text('ui-settings:rights.bookings', 'Bookings'),
    text('ui-settings:rights.orders', 'Orders'),
    // Who sells writes them, and sees what comes of it.
    text('ui-settings:rights.invoices', 'Invoices'),
    text('ui-settings:rights.products', 'Products'),
    text('ui-settings:rights.inventory', 'Stock and purchasing'),
    // Whoever writes papers or answers tickets sees their customers whole, without the right to customers.
    text('ui-settings:rights.customersOnPapers', 'Customers on documents, with their notes'),
  ],
  support: [
    text('ui-settings:rights.tickets', 'Tickets'),
    text('ui-settings:rights.forms', 'Forms'),
    text('ui-settings:rights.liveChat', 'Live chat'),
    text('ui-settings:rights.customersOfTickets', 'Customers of tickets, with their notes'),
  ],
  hr: [
    text('ui-settings:rights.employees', 'Employees'),
    text('ui-settings:rights.leave', 'Leave'),
    text('ui-settings:rights.payroll', 'Payroll'),
    text('ui-settings:rights.timesheets', 'Timesheets'),
    text('ui-settings:rights.recruitment', 'Recruitment'),
  ],
  finance: [
    text('ui-settings:rights.invoices', 'Invoices'),
    text('ui-settings:rights.bills', 'Bills'),
    text('ui-settings:rights.bank', 'Bank'),
    text('ui-settings:rights.ledger', 'Ledger'),
    text('ui-settings:rights.shares', 'Shares'),
    text('ui-settings:rights.customersOnPapers', 'Customers on documents, with their notes'),
  ],
  projects: [
    text('ui-settings:rights.tasks', 'Tasks'),
    text('ui-settings:rights.projects', 'Projects'),
    text('ui-settings:rights.requests', 'Requests'),
    text('ui-settings:rights.workflows', 'Workflows'),
  ],
  esignature: [text('ui-settings:rights.envelopes', 'Envelopes'), text('ui-settings:rights.agreements', 'Agreements')],
  website: [text('ui-settings:rights.pages', 'Pages'), text('ui-settings:rights.storefronts', 'Storefronts')],
  ai: [text('ui-settings:rights.askAi', 'Ask AI'), text('ui-settings:rights.agents', 'Agents')],
  retail: [
    text('ui-settings:rights.counter', 'Counter'),
    text('ui-settings:rights.reservations', 'Reservations'),
    text('ui-settings:rights.stock', 'Stock'),
    text('ui-settings:rights.roster', 'Roster'),
  ],
  create: [
    text('ui-settings:rights.designs', 'Designs'),
    text('ui-settings:rights.videos', 'Videos'),
    text('ui-settings:rights.posts', 'Posts'),
  ],
  members: [
    text('ui-settings:rights.invitations', 'Invitations'),
    text('ui-settings:rights.roles', 'Roles'),
    text('ui-settings:rights.groups', 'Groups'),
  ],
  admin: [
    text('ui-settings:rights.companyDetails', 'Company details'),
    text('ui-settings:rights.connections', 'Connections'),
    text('ui-settings:rights.navigation', 'Navigation'),
  ],
}

export type FoundPermission = {
  module: ModuleKey
  /** Those that were looked for come first. */
  subFeatures: Text[]
}

/** The modules whose name or parts hold the words, in the language that `say` writes. */
export function findPermissions(words: string, say: (text: Text) => string): FoundPermission[] {
  const wanted = words.trim().toLowerCase()
  const holds = (one: Text) => say(one).toLowerCase().includes(wanted)
  return moduleKeys.flatMap((module) => {
    const found = subFeatures[module].filter(holds)
    if (found.length === 0 && !holds(moduleCatalogue[module].name)) return []
    const others = subFeatures[module].filter((one) => !found.includes(one))
    return { module, subFeatures: [...found, ...others] }
  })
}
