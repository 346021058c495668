import { expect, it } from 'vitest'
import { legacyComparisonPath } from '~/modules/site/services/data/slugs'
import { translations } from '~/packages/core/translations'
import { replaceStepDescription } from './replaceSteps'

const { t } = translations.textsOf('site')

it.each([
  ['Export contacts and import them', /export tools/],
  ['Map the fields', /import wizard/],
  ['Create workflows', /existing CRM processes/],
  ['Redirect old links', /within hours/],
  ['Create an account', /no credit card/],
  ['Cancel the old account', /^Cancel your Shared Inbox/],
  ['Celebrate', /transition from Shared Inbox\./],
])('says of the step "%s" what to do', (title, words) => {
  expect(replaceStepDescription(title, 'Shared Inbox', 'CRM', t)).toMatch(words)
})

it.each([
  ['Shared Inbox!', '/compare/helpdesk/shared-inbox-vs-zorvex'],
  ['print-sign-and-scan', '/compare/esignature/print-sign-and-scan-vs-zorvex'],
  ['constructor', '/compare'],
])('leads from the old address of %s to %s', (name, path) => {
  expect(legacyComparisonPath(name)).toBe(path)
})
