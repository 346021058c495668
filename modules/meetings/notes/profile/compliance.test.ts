import { expect, it } from 'vitest'
import { complianceFrameworksFor, nameFromEmail } from './compliance'

it.each([
  ['CA', 'healthcare', 'general', ['PIPEDA', 'PHIPA']],
  ['US', 'legal', 'financial', ['SOX', 'ABA Model Rules']],
  ['GB', 'legal', 'general', ['GDPR', 'SRA Standards']],
  ['US', 'healthcare', 'financial', ['HIPAA', 'SOX']],
  ['NO', 'business', 'sales', ['GDPR']],
  ['JP', 'business', 'sales', []],
])('knows the rules for %s, %s, %s', (country, account, industry, rules) => {
  expect(complianceFrameworksFor(country, account, industry)).toEqual(rules)
})

it.each([
  ['jane.doe+news@halden.example', 'Jane Doe'],
  ['john2@halden.example', ''],
  ['no-reply@halden.example', ''],
  ['INFO@halden.example', ''],
])('reads a name in %s', (email, name) => expect(nameFromEmail(email)).toBe(name))
