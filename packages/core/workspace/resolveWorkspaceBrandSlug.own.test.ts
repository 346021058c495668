/*
 * Checks which brand wins when several are known, and which one counts as provisioned.
 */
import { expect, it } from 'vitest'
import { resolveWorkspaceBrandSlug } from './resolveWorkspaceBrandSlug'

// In the last row both " " and " NEW " count as no brand once trimmed and lowercased, so the
// page's brand is shown and none is provisioned.
it.each([
  ['its own brand', 'flintpage', 'legacy', 'acme', 'flintpage', 'flintpage'],
  ['the brand its person came by', null, 'legacy', 'acme', 'acme', 'glimmora'],
  ['the sister brand it was brought over from', null, 'legacy', '', 'glimmora', 'glimmora'],
  ['the brand of the page', ' ', ' NEW ', '', 'zorvex', null],
])('shows a workspace under %s', (_, brand_slug, migrated_from_glimmora, cameBy, shown, provisioned) => {
  localStorage.setItem('onboarding_brand', cameBy)
  expect(resolveWorkspaceBrandSlug({ brand_slug, migrated_from_glimmora })).toMatchObject({
    brand_slug: shown,
    provisioned_brand_slug: provisioned,
  })
})
