import { expect, it } from 'vitest'
import { text } from '~/packages/core/text'
import { findArticles } from './findArticles'
import type { HelpArticle } from './helpArticle'
import { helpArticles } from './helpArticles'
import { expandAppFamilies, isOffered, type HelpContext } from './helpAudience'
import { matchHelpFaq } from './helpFaq'

const owner: HelpContext = {
  role: 'owner',
  permissions: { crm: true, sales: true, projects: true, create: true },
  enabledApps: new Set(['crm', 'meetings']),
}
const article = (id: string, part: Partial<HelpArticle> = {}): HelpArticle => ({
  id,
  topic: 'start',
  title: text('', id),
  answer: text('', id),
  patterns: [/kiln/i, /hot/i],
  ...part,
})

it.each([
  ['how do I invite a member', 'invite-people'],
  ['How to add a new contact?', 'add-contact'],
  ['where do I see my customers', 'find-contact'],
  ['I want dark mode', 'dark-theme'],
  ['Where do I find a deleted design?', 'find-project'],
  ['how do I move a deal to another stage', 'add-deal'],
  ['how do I write an invoice for a customer', 'write-invoice'],
  ['call off a meeting', 'plan-meeting'],
  ['hi', undefined],
  ['what is the meaning of clay', undefined],
])('answers "%s" from the catalogue', (question, id) => {
  expect(matchHelpFaq(question, owner)?.id).toBe(id)
})

it('says to members who invites, and gives them no button that refuses', () => {
  const member = matchHelpFaq('how do I invite a member', { ...owner, role: 'editor' })
  expect(member?.actions).toEqual([])
})

it('takes the answer with the most matches and the highest priority, else the first', () => {
  const all = [article('first'), article('second'), article('urgent', { priority: 1 })]
  expect(matchHelpFaq('Is the KILN hot?', owner, all)?.id).toBe('urgent')
  expect(matchHelpFaq('Is the KILN hot?', owner, all.slice(0, 2))?.id).toBe('first')
})

it.each<[Partial<HelpArticle>, boolean]>([
  [{ availableForBrands: ['ZORVEX'] }, true],
  [{ availableForBrands: ['other'] }, false],
  [{ requiredRoles: ['admin'] }, false],
  [{ requiredPermission: 'finance' }, false],
  [{ requiredAppIds: ['sales', 'crm'] }, true],
  [{ requiredAppIds: ['payroll'] }, false],
  [{ hideForEnterprise: true }, true],
])('offers %o to an owner: %s', (audience, isShown) => {
  expect(isOffered(article('one', audience), owner)).toBe(isShown)
})

it.each([
  [
    ['payroll', 'crm'],
    ['crm', 'payroll', 'customers', 'finance', 'hr'],
  ],
  [
    ['crm', 'customers'],
    ['crm', 'customers'],
  ],
  [null, []],
])('adds the families of %o', (apps, all) => {
  expect(expandAppFamilies(apps)).toEqual(all)
})

it('finds the article that speaks of a question in other words', () => {
  const [best] = findArticles('what becomes of my changes when the connection is lost', owner, helpArticles)
  expect(best?.id).toBe('work-offline')
  expect(findArticles('quantum physics', owner, helpArticles)).toEqual([])
})
