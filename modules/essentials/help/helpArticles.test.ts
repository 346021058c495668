/*
 * Asks the real article catalogue real questions, once through `matchHelpFaq` and once through
 * `findArticles`. Articles of all modules take part, so a change to one elsewhere can alter a
 * result here.
 */
import { expect, it } from 'vitest'
import { findArticles } from '~/packages/core/help/findArticles'
import type { HelpArticle } from '~/packages/core/help/helpArticle'
import type { HelpContext } from '~/packages/core/help/helpAudience'
import { answerOf, matchHelpFaq } from '~/packages/core/help/helpFaq'

/**
 * `eager` yields the modules themselves instead of loaders, so the articles are there when the
 * tests are declared.
 */
const files = import.meta.glob<{ helpArticles: HelpArticle[] }>(
  ['../../**/helpArticles.ts', '../../../app/src/**/helpArticles.ts'],
  {
    eager: true,
  },
)
const guides = Object.values(files)
  .flatMap((file) => file.helpArticles)
  .toSorted((a, b) => a.order - b.order)
const owner: HelpContext = {
  role: 'owner',
  permissions: { crm: true, sales: true, projects: true, create: true },
  enabledApps: new Set(['crm', 'meetings']),
}

// The last two rows expect no article at all, rather than the nearest one.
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
  expect(matchHelpFaq(question, owner, guides)?.id).toBe(id)
})

it('says to members who invites, and gives them no button that refuses', () => {
  // Only the role differs from `owner`; the permissions stay. An unmatched question would fail
  // too, as `undefined` does not equal an empty list.
  const member = matchHelpFaq('how do I invite a member', { ...owner, role: 'editor' }, guides)
  expect(member?.actions).toEqual([])
})

it.each([
  ['請求書はどうやって送りますか?', ['デザインを共有します。', '請求書を作成して送信します。']],
  [
    'Hvordan kan jeg sende en faktura?',
    ['Du kan dele et design, hvis du kan og vil, og jeg kan.', 'Lag en faktura, og velg å sende den.'],
  ],
])('finds the article for "%s" among others of its language', (question, [design = '', invoice = '']) => {
  // Four of the five texts are decoys that share filler with the question, such as `kan` and
  // `jeg`; only the invoice has `faktura`.
  const others = [1, 2, 3].map((id) => ({ id: `design-${id}`, title: 'Design', text: design }))
  const texts = [...others, { id: 'invoice', title: 'PDF', text: invoice }, { id: 'other', title: 'Til', text: design }]
  expect(findArticles(question, texts)[0]?.id).toBe('invoice')
})

it('finds the article that speaks of a question in other words', () => {
  const texts = guides.map((guide) => {
    return { id: guide.id, title: guide.title.english, text: answerOf(guide, owner).answer.english }
  })
  const [best] = findArticles('what becomes of my changes when the connection is lost', texts)
  expect(best?.id).toBe('work-offline')
  // `closestArticles` builds on this empty result: it then fills up with the first articles.
  expect(findArticles('quantum physics', texts)).toEqual([])
})
