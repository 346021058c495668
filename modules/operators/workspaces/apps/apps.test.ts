/*
 * Checks the pure functions of `apps` against a small tree: two sections, two apps and one menu
 * item that belongs to no app. The search cases read their results through `shown`, which turns
 * the tree into short strings.
 */
import { expect, it } from 'vitest'
import { filterAppTree, invisibleApps, presetChanges, switchInOrder, type AppSection } from './apps'

const item = (href: string, label: string) => ({ id: href, href, label })
const payroll = {
  id: 'payroll',
  name: 'Payroll',
  description: 'Pay runs',
  navItems: [item('/hr/payroll', 'Pay runs'), item('/hr/payslips', 'Payslips')],
}
const chat = { id: 'chat', name: 'Chat', description: 'Messages', navItems: [item('/chat', 'Chat')] }
const tree: AppSection[] = [
  { id: 'operations', title: 'Operations', apps: [payroll], orphanNavItems: [] },
  { id: 'work', title: 'Work', apps: [chat], orphanNavItems: [item('/my-work', 'My Work')] },
]
/**
 * Both apps are on and only the payslips item is hidden. The tests below vary this state by
 * copying it.
 */
const state = { enabled: new Set(['payroll', 'chat']), isHidden: (id: string) => id === '/hr/payslips' }
/**
 * An app becomes its id followed by the addresses of the items left in it, such as 'payroll
 * /hr/payslips'; an item without an app becomes its bare address.
 */
const shown = (typed: string, isHiddenOnly = false, enabled = state.enabled) =>
  filterAppTree(tree, typed, isHiddenOnly, { ...state, enabled }).flatMap(({ apps, orphanNavItems }) => [
    ...apps.map(({ id, navItems }) => [id, ...navItems.map(({ href }) => href)].join(' ')),
    ...orphanNavItems.map(({ href }) => href),
  ])

// A match on the app's name keeps all its items. 'messages' matches only the description of
// `chat`, so the app stays but its item goes.
it.each([
  ['/hr/payslips', ['payroll /hr/payslips']],
  ['payroll', ['payroll /hr/payroll /hr/payslips']],
  ['messages', ['chat']],
  ['my work', ['/my-work']],
  ['kiln', []],
])('finds apps and menu items by "%s"', (typed, found) => expect(shown(typed)).toEqual(found))

it('shows only what is hidden: menu items, and whole apps that are off', () => {
  expect(shown('', true)).toEqual(['payroll /hr/payslips'])
  expect(shown('', true, new Set(['payroll']))).toEqual(['payroll /hr/payslips', 'chat /chat'])
})

it('leaves core apps on when a preset lacks them, and passes over unknown ones', () => {
  const changes = presetChanges(['crm', 'unknown'], ['crm', 'chat', 'payroll'], state.enabled, new Set(['chat']))
  expect(changes).toEqual({ enable: ['crm'], disable: ['payroll'] })
})

// Both payroll addresses start with '/hr'; '/chat' stays visible, so `chat` is not reported.
it('finds apps whose menu items are all hidden', () => {
  const all = { ...state, isHidden: (id: string) => id.startsWith('/hr') }
  expect(invisibleApps([payroll, chat], all)).toEqual(['payroll'])
})

it('stops at the first app that cannot be switched', async () => {
  const refuse = async (id: string) => {
    if (id === 'c') throw new Error('Not allowed')
  }
  expect(await switchInOrder(['a', 'b', 'c', 'd'], refuse)).toMatchObject({
    done: ['a', 'b'],
    failure: { message: 'Not allowed' },
  })
})
