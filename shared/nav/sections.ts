import {
  Bell,
  Handshake,
  House,
  Landmark,
  Library,
  Mail,
  MessageCircle,
  Settings,
  Shapes,
  Shield,
  Store,
  SwatchBook,
  type LucideIcon,
} from 'lucide-react'
import type { ModuleKey } from '~/packages/core/rights/modulePermissions'
import { text, type Text } from '~/packages/core/text'
import type { SectionId } from './places'

export type Section = {
  id: SectionId
  icon: LucideIcon
  label: Text
  /** One of these modules opens the section; entries for everyone do not. */
  permissions?: ModuleKey[]
  /** A hairline parts the places of every day from the areas of work; what is about the product stands at the foot. */
  place: 'day' | 'work' | 'foot'
  /** The page that lists the others on phones. */
  phoneList?: string
}

/** The rail, from top to bottom. A section appears with the first of its pages that the workspace uses. */
export const sections: Section[] = [
  { id: 'home', icon: House, label: text('nav:home', 'Home'), place: 'day' },
  { id: 'catchUp', icon: Bell, label: text('nav:catchUp', 'Catch Up'), place: 'day' },
  { id: 'chat', icon: MessageCircle, label: text('nav:chat', 'Chat'), place: 'day' },
  { id: 'mail', icon: Mail, label: text('nav:mail', 'Mail'), place: 'day' },
  { id: 'create', icon: Shapes, label: text('nav:create', 'Create'), place: 'work' },
  { id: 'brand', icon: SwatchBook, label: text('nav:brand', 'Brand'), place: 'work' },
  {
    id: 'customers',
    icon: Handshake,
    label: text('nav:customers', 'Customers'),
    permissions: ['crm', 'sales', 'support', 'marketing'],
    place: 'work',
  },
  { id: 'operations', icon: Landmark, label: text('nav:operations', 'Operations'), place: 'work' },
  { id: 'retail', icon: Store, label: text('nav:retail', 'Retail'), place: 'work' },
  { id: 'intelligence', icon: Library, label: text('nav:intelligence', 'Intelligence'), place: 'work' },
  { id: 'platform', icon: Shield, label: text('nav:platform', 'Platform'), place: 'foot' },
  { id: 'settings', icon: Settings, label: text('nav:settings', 'Settings'), place: 'foot', phoneList: '/settings' },
]

/** On phones the tab bar holds these and More, which lists the rest. */
export const tabBarSections: SectionId[] = ['home', 'catchUp', 'chat', 'mail']
