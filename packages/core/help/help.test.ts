import { expect, it } from 'vitest'
import { text } from '~/packages/core/text'
import type { HelpArticle } from './helpArticle'
import { expandAppFamilies, isOffered, type HelpContext } from './helpAudience'
import { matchHelpFaq } from './helpFaq'

const owner: HelpContext = {
  role: 'owner',
  permissions: { crm: true, sales: true, projects: true, create: true },
  enabledApps: new Set(['crm', 'meetings']),
}
const article = (id: string, part: Partial<HelpArticle> = {}): HelpArticle => ({
  id,
  order: 0,
  topic: 'start',
  title: text('', id),
  answer: text('', id),
  patterns: [/kiln/i, /hot/i],
  ...part,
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
  [{ isForOperators: true }, false],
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
