import { expect, it } from 'vitest'
import { confirmPreviewVariant, decideFlow, previewVariant, variantOf } from './flowDecision'
import { parseFlowDefinition } from './flowDefinition'
import { tilesOfFlow } from './moduleTiles'
import { parseCachedResolvedFlow, parseResolvedFlowRow } from './resolvedFlow'

it('keeps of a stored definition what makes sense', () => {
  expect(
    parseFlowDefinition({
      version: '2',
      copy: { headline: 'Hello', empty: '', number: 7 },
      variants: ['signup', 'other'],
      screens: ['confirm', 4],
      moduleTiles: { source: 'other', include: [7] },
      more: true,
    }),
  ).toEqual({ copy: { headline: 'Hello' }, variants: ['signup'], screens: ['confirm'] })
  expect([parseFlowDefinition(null), parseFlowDefinition([1]), parseFlowDefinition({ copy: { a: '' } })]).toEqual([
    {},
    {},
    {},
  ])
})

const row = { preset_key: 'glimmora', flow_key: 'v2', display_name: 7, mode: 'live', renderer: 'onboarding-v2' }

it('reads a flow from the database, and again from the browser', () => {
  const flow = parseResolvedFlowRow({ ...row, app_categories: ['retail', 1], definition: { variants: ['login'] } })
  expect(flow).toMatchObject({ presetDisplayName: 'glimmora', mode: 'live', appCategories: ['retail'] })
  expect(parseCachedResolvedFlow(JSON.parse(JSON.stringify(flow)))).toEqual(flow)
  expect(parseResolvedFlowRow({ ...row, preset_key: null })).toBeUndefined()
})

it.each([
  [{}, 'active'],
  [{ mode: 'preview' }, 'inactive'],
  [{ renderer: 'other' }, 'inactive'],
  [{ definition: { variants: ['signup'] } }, 'inactive'],
  [{ definition: { variants: ['login'] } }, 'active'],
])('with %o a flow is %s for people who sign in', (change, status) => {
  expect(decideFlow(parseResolvedFlowRow({ ...row, ...change }), 'login').status).toBe(status)
})

it('leaves a screen to the usual words that the flow does not name', () => {
  const flow = parseResolvedFlowRow({ ...row, definition: { screens: ['confirm'] } })
  expect(decideFlow(flow, 'signup', 'confirm').status).toBe('active')
  expect(decideFlow(flow, 'signup', 'verify').status).toBe('inactive')
})

it('knows the variant of a page, and what only a preview shows', () => {
  expect(variantOf('/auth/signup', new URLSearchParams('flow=creator_pass'))).toBe('creator-pass')
  const newcomer = new URLSearchParams('type=signup')
  expect(['/auth/verify-email', '/auth/confirm', '/auth/login'].map((path) => variantOf(path, newcomer))).toEqual([
    'signup',
    'signup',
    'login',
  ])
  expect(variantOf('/auth/confirm', new URLSearchParams('type=magiclink'))).toBe('login')
  const preview = (query: string) =>
    confirmPreviewVariant(`/auth/confirm?brand=glimmora&onboarding=v2&${query}`, 'https://zorvex.example')
  expect(preview('preview=1&variant=creator_pass')).toBe('creator-pass')
  expect(preview('preview=1&variant=else')).toBe('login')
  expect(preview('preview=0&variant=signup')).toBeUndefined()
  const ofPreset = new URLSearchParams('brand=tessaly&preset=studio&onboarding=v2&preview=1&variant=signup')
  expect(previewVariant('/auth/confirm', ofPreset)).toBe('signup')
})

it.each([
  [{ include: ['retail', 'create', 'other'] }, ['create', 'retail']],
  [{ include: ['other'] }, undefined],
  [{ source: 'preset-apps' }, ['customers']],
  [{ source: 'catalog' }, undefined],
])('shows for %o the tiles %o', (moduleTiles, ids) => {
  const flow = parseResolvedFlowRow({ ...row, app_categories: ['customers', 'labs'], definition: { moduleTiles } })
  expect(tilesOfFlow(flow)?.map(({ id }) => id)).toEqual(ids)
})
