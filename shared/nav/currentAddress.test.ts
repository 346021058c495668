import { expect, it } from 'vitest'
import { currentAddress } from './currentAddress'

const id = '373a5743-ffa0-499f-a8d1-07c00c25269a'

it.each([
  ['/grow/support?open#last', '/customers/support?open#last'],
  ['/growths', '/growths'],
  [`/brand/dam?asset=${id}`, `/brand/dam/files/workspace?asset=${id}`],
  ['/files?folder=f1', '/brand/dam/files/workspace?folder=f1'],
  ['/files?collection=c1', '/brand/dam/files/collections?collection=c1'],
  ['/brand/dam', '/brand/dam'],
  [`/sales?invoice=${id}`, `/customers/invoices/${id}`],
  ['/audit?category=team', '/settings/audit?category=team'],
  ['/brand/dam/files/brand?class=logo', '/brand/hub?class=logo'],
  ['/brand/studio/projects?kind=photo', '/create/projects?kind=photo'],
  ['/brand/studio?of=shared', '/create/templates?of=shared'],
  ['/brand/studio/templates', '/create/templates'],
  ['/brand/studio/groups', '/settings/groups'],
  ['/home/redirect?from=campaign', '/home?from=campaign'],
  ['/brand/studio/projects/folder/f1', '/create/projects?folder=f1'],
  ['/brand/studio/brand-hub?section=assets&folder=f1', '/brand/hub?section=assets&folder=f1'],
  ['/brand/studio/brand-hub?from=mail&openRequest=true', '/brand/requests?from=mail&openRequest=true'],
  [`/growth/marketing?campaign=${id}`, `/marketing/campaigns/${id}`],
  ['/growth/marketing?tab=campaigns', '/marketing?tab=campaigns'],
  ['/essentials/chat/c1', '/chat/c1'],
  ['/dashboard?from=mail', '/essentials/flow/dashboard?from=mail'],
  [`/customers/contacts?tab=deals&deal=${id}`, `/customers/deals/${id}`],
  [`/customers?tab=companies&company=${id}`, `/customers/companies/${id}`],
  [`/growth/contacts?contact=${id}`, `/customers/contacts/${id}`],
  ['/customers?tab=deals', '/customers/deals'],
  ['/customers/contacts?company=nord&sort=full_name', '/customers/contacts?company=nord&sort=full_name'],
  [`/customers/contacts/${id}`, `/customers/contacts/${id}`],
])('leads %s to %s', (before, today) => {
  expect(currentAddress(before)).toBe(today)
})
