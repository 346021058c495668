/*
 * Checks the rule by which a link accepts a mail address, without a database.
 */
import { expect, it } from 'vitest'
import { isMeantFor } from './inviteLinks'

// The link's own domains win over the workspace's, and an empty list counts as none. Where a match
// is required but neither side names a domain, nobody fits.
it.each([
  { allowed_domains: null, require_domain_match: false, common: null, isMeant: true },
  { allowed_domains: ['halden.example'], require_domain_match: false, common: null, isMeant: true },
  { allowed_domains: ['brevik.example'], require_domain_match: true, common: ['halden.example'], isMeant: false },
  { allowed_domains: [], require_domain_match: true, common: ['halden.example'], isMeant: true },
  { allowed_domains: null, require_domain_match: true, common: null, isMeant: false },
])('judges Lina@Halden.example: $isMeant for $allowed_domains, $common', ({ common, isMeant, ...link }) => {
  // Common stands for the workspace's domains, which count only with require_domain_match.
  const workspace = { name: 'Halden', slug: null, logo_url: null, allowed_email_domains: common }
  // Written with a capital on purpose, as domains are compared in lower case.
  expect(isMeantFor({ ...link, workspace }, 'Lina@Halden.example')).toBe(isMeant)
})
