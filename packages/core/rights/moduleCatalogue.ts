/*
 * Holds what people read and see of each module and access level, as two lookup tables without
 * logic of their own. Both are records over the key types of modulePermissions, so a module or
 * level added there does not compile until it has an entry here. Each wording pairs a translation
 * key with an English text. Nothing here grants access: levels come from resolveModulePermissions.
 */
import {
  BookOpen,
  Bot,
  ChartLine,
  FolderKanban,
  Globe,
  Handshake,
  HeartHandshake,
  LifeBuoy,
  Megaphone,
  Palette,
  Settings,
  Shapes,
  ShoppingBag,
  Signature,
  Store,
  Users,
  type LucideIcon,
} from 'lucide-react'
import { text, type Text } from '~/packages/core/text'
import type { AccessLevel, ModuleKey } from './modulePermissions'

/** One of the tones of the design. */
type Tone = 'neutral' | 'blue' | 'teal' | 'green' | 'amber' | 'orange' | 'pink' | 'purple'
/**
 * The icon is the component itself, not a rendered element, so whoever shows it chooses size and
 * styling. The color must be one of the names in Tone; a raw colour value does not compile.
 */
export type ModuleEntry = { name: Text; description: Text; icon: LucideIcon; color: Tone }

/**
 * Keys and names are separate things: crm is shown as Customers, hr as People. A name can change
 * freely, but levels are stored under the key, and resolveModulePermissions looks up only what
 * moduleKeys lists, so a renamed key would leave levels stored under the old one unread. Colours
 * repeat, as with sales and finance in green, so a colour does not identify a module.
 */
export const moduleCatalogue: Record<ModuleKey, ModuleEntry> = {
  assets: {
    name: text('common:modules.assets.name', 'Brand and files'),
    description: text('common:modules.assets.description', 'Brand kits, files, templates and portals'),
    icon: Palette,
    color: 'pink',
  },
  knowledge: {
    name: text('common:modules.knowledge.name', 'Knowledge'),
    description: text('common:modules.knowledge.description', 'Documents, wiki and meeting notes'),
    icon: BookOpen,
    color: 'teal',
  },
  crm: {
    name: text('common:modules.crm.name', 'Customers'),
    description: text('common:modules.crm.description', 'Contacts, companies and deals'),
    icon: Handshake,
    color: 'blue',
  },
  marketing: {
    name: text('common:modules.marketing.name', 'Marketing'),
    description: text('common:modules.marketing.description', 'Campaigns, segments and ads'),
    icon: Megaphone,
    color: 'orange',
  },
  sales: {
    name: text('common:modules.sales.name', 'Sales'),
    description: text('common:modules.sales.description', 'Proposals, orders, products, stock and purchasing'),
    icon: ShoppingBag,
    color: 'green',
  },
  support: {
    name: text('common:modules.support.name', 'Support'),
    description: text('common:modules.support.description', 'Tickets, forms and calls'),
    icon: LifeBuoy,
    color: 'amber',
  },
  hr: {
    name: text('common:modules.hr.name', 'People'),
    description: text('common:modules.hr.description', 'Employees, leave and recruitment'),
    icon: HeartHandshake,
    color: 'purple',
  },
  finance: {
    name: text('common:modules.finance.name', 'Finance'),
    description: text('common:modules.finance.description', 'Invoices, bills, bank and ledger'),
    icon: ChartLine,
    color: 'green',
  },
  projects: {
    name: text('common:modules.projects.name', 'Projects'),
    description: text('common:modules.projects.description', 'Tasks, projects, requests and goals'),
    icon: FolderKanban,
    color: 'blue',
  },
  esignature: {
    name: text('common:modules.esignature.name', 'Signatures'),
    description: text('common:modules.esignature.description', 'Envelopes, agreements and their templates'),
    icon: Signature,
    color: 'neutral',
  },
  website: {
    name: text('common:modules.website.name', 'Websites'),
    description: text('common:modules.website.description', 'Pages and storefronts'),
    icon: Globe,
    color: 'teal',
  },
  ai: {
    name: text('common:modules.ai.name', 'AI'),
    description: text('common:modules.ai.description', 'Ask AI, agents and their knowledge'),
    icon: Bot,
    color: 'purple',
  },
  retail: {
    name: text('common:modules.retail.name', 'Retail'),
    description: text('common:modules.retail.description', 'Counter, orders, stock and roster of a venue'),
    icon: Store,
    color: 'amber',
  },
  create: {
    name: text('common:modules.create.name', 'Create'),
    description: text('common:modules.create.description', 'Designs, documents, videos and posts'),
    icon: Shapes,
    color: 'pink',
  },
  members: {
    name: text('common:modules.members.name', 'Members'),
    description: text('common:modules.members.description', 'Who belongs to the workspace, and what they may do'),
    icon: Users,
    color: 'neutral',
  },
  admin: {
    name: text('common:modules.admin.name', 'Administration'),
    description: text('common:modules.admin.description', 'Settings of the whole workspace'),
    icon: Settings,
    color: 'neutral',
  },
}

/**
 * The order by rank is only for reading; isLevelAtLeast compares positions in accessLevels. A
 * label for none is needed because it is a level that can be set: a stored none closes a module,
 * while a missing value lets the next source decide.
 */
export const accessLevelLabels: Record<AccessLevel, Text> = {
  none: text('common:accessLevels.none', 'No access'),
  view: text('common:accessLevels.view', 'View'),
  contribute: text('common:accessLevels.contribute', 'Contribute'),
  manage: text('common:accessLevels.manage', 'Manage'),
  admin: text('common:accessLevels.admin', 'Admin'),
}
