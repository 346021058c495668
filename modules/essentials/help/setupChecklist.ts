import type { LucideIcon } from 'lucide-react'
import { Camera, Handshake, ImageUp, ListTodo, PanelLeft, Shapes, UserPlus, Users } from 'lucide-react'
import { text, type Text } from '~/packages/core/text'
import type { Json } from '~/packages/db/database.types'
import { jsonObject } from '~/packages/db/jsonObject'
import type { Guard } from '~/shared/nav/navItems'

/** How a member keeps the checklist. Which steps are done stands in the data themselves. */
export type SetupChecklistState = {
  completed_steps: string[]
  dismissed: boolean
  collapsed: boolean
  completed_at: string | null
  last_step_at: string | null
  business_score_dismissed_at: string | null
  business_score_dismissed_remaining_steps: string[] | null
}

const textOf = (value: unknown) => (typeof value === 'string' ? value : null)
const textsOf = (value: unknown) =>
  Array.isArray(value) ? value.filter((item): item is string => typeof item === 'string') : null

export function normalizeSetupChecklistState(stored: Json | undefined): SetupChecklistState {
  const state = jsonObject(stored ?? null)
  return {
    completed_steps: textsOf(state.completed_steps) ?? [],
    dismissed: state.dismissed === true,
    collapsed: state.collapsed === true,
    completed_at: textOf(state.completed_at),
    last_step_at: textOf(state.last_step_at),
    business_score_dismissed_at: textOf(state.business_score_dismissed_at),
    business_score_dismissed_remaining_steps: textsOf(state.business_score_dismissed_remaining_steps),
  }
}

export type SetupStep = {
  id: string
  icon: LucideIcon
  title: Text
  description: Text
  href: string
  /** Who can do it. */
  guard: Guard
}

/** In the order in which a new workspace needs them. A step is offered as soon as its page exists. */
export const setupSteps: SetupStep[] = [
  {
    id: 'photo',
    title: text('common:home.checklist.steps.photo.title', 'Add your photo'),
    description: text(
      'common:home.checklist.steps.photo.description',
      'Your colleagues recognise you faster by your face',
    ),
    icon: Camera,
    href: '/settings/profile',
    guard: {},
  },
  {
    id: 'logo',
    title: text('common:home.checklist.steps.logo.title', 'Add your logo'),
    description: text(
      'common:home.checklist.steps.logo.description',
      'It appears on the workspace and on everything you send',
    ),
    icon: ImageUp,
    href: '/settings/workspace',
    guard: { minRole: 'admin' },
  },
  {
    id: 'team',
    title: text('common:home.checklist.steps.team.title', 'Invite your team'),
    description: text(
      'common:home.checklist.steps.team.description',
      'You can share work as soon as your team is here',
    ),
    icon: UserPlus,
    href: '/settings/team?tab=invitations',
    guard: { minRole: 'admin' },
  },
  {
    id: 'contact',
    title: text('common:home.checklist.steps.contact.title', 'Add your first contact'),
    description: text('common:home.checklist.steps.contact.description', 'Everything about a customer is on one page'),
    icon: Users,
    href: '/customers/contacts?new',
    guard: { permission: 'crm', permissionLevel: 'contribute' },
  },
  {
    id: 'deal',
    title: text('common:home.checklist.steps.deal.title', 'Add your first deal'),
    description: text('common:home.checklist.steps.deal.description', 'See what is likely to come in, and when'),
    icon: Handshake,
    href: '/customers/deals?new',
    guard: { permission: 'crm', permissionLevel: 'contribute' },
  },
  {
    id: 'design',
    title: text('common:home.checklist.steps.design.title', 'Make your first design'),
    description: text(
      'common:home.checklist.steps.design.description',
      'Posters, menus, slides and documents start in one place',
    ),
    icon: Shapes,
    href: '/create',
    guard: { permission: 'create', permissionLevel: 'contribute' },
  },
  {
    id: 'task',
    title: text('common:home.checklist.steps.task.title', 'Plan your first task'),
    description: text('common:home.checklist.steps.task.description', 'My Work shows it on its day'),
    icon: ListTodo,
    href: '/essentials/flow/dashboard?new',
    guard: { permission: 'projects', permissionLevel: 'contribute' },
  },
  {
    id: 'navigation',
    title: text('common:home.checklist.steps.navigation.title', 'Arrange the navigation'),
    description: text('common:home.checklist.steps.navigation.description', 'Show your team only the pages it needs'),
    icon: PanelLeft,
    href: '/settings/navigation',
    guard: { minRole: 'admin' },
  },
]
