import { expect, it } from 'vitest'
import type { BootErrorRecord } from '~/packages/core/boot/bootContract'
import { createReloadBudget } from '~/packages/core/boot/reloadBudget'
import { textStore } from '~/packages/db/textStore'
import { isKept } from './keepFirstError'
import { classify, isLiveDomain } from './recovery/failure'
import { hasFailed, softCeiling } from './recovery/progress'

const record = (k: BootErrorRecord['k'], m = 'broken'): BootErrorRecord => ({ k, m, ua: '' })

function memory() {
  const values = new Map<string, string>()
  const storage = { getItem: (key: string) => values.get(key) ?? null, setItem: values.set.bind(values) }
  return textStore(() => storage as unknown as Storage)
}

it('grants three automatic reloads in any minute', () => {
  let seconds = 0
  const mayReload = createReloadBudget(memory(), () => seconds * 1000)
  const granted = [0, 10, 20, 59.9, 60, 61].map((time) => {
    seconds = time
    return mayReload()
  })
  expect(granted).toEqual([true, true, true, false, true, false])
})

it('never refuses a reload for want of storage', () => {
  const mayReload = createReloadBudget(
    textStore(() => {
      throw new Error('denied')
    }),
    Date.now,
  )
  expect([1, 2, 3, 4].map(mayReload)).toEqual([true, true, true, true])
})

it.each([
  ['a thrown error', record('error'), undefined, true],
  ['a second error', record('error'), record('error'), false],
  ['an error after an uncaught promise', record('error'), record('reject'), true],
  ['an error after a missing script', record('error'), record('asset'), false],
  ['what the application mends itself', record('reject', 'This session has ended. Sign in again'), undefined, false],
])('decides whether to keep %s', (_, next, known, kept) => {
  expect(isKept(next, known)).toBe(kept)
})

it.each([
  [record('error'), { isAssetMissing: true, isOnline: false }, 'deploy'],
  [record('error'), { isAssetMissing: false, isOnline: false }, 'offline'],
  [record('reject'), { isAssetMissing: false, isOnline: true }, 'bug'],
  [undefined, { isAssetMissing: false, isOnline: undefined }, 'timeout'],
])('names the failure behind %o and %o', (known, signals, kind) => {
  expect(classify(known, signals)).toBe(kind)
})

const early = { count: 3, end: 9000 }
const later = { count: 4, end: 30_000 }

it.each([
  ['before the ceiling', 28_000, 30_000, early, early, false],
  ['stalled past it', 32_000, 30_000, early, early, true],
  ['with files still arriving', 80_000, 30_000, later, early, false],
  ['at the hard ceiling all the same', 92_000, 30_000, later, early, true],
  ['without any reading', 32_000, 30_000, undefined, undefined, true],
  ['with a first reading', 32_000, 30_000, early, undefined, false],
])('judges a start %s', (_, elapsed, ceiling, now, before, failed) => {
  expect(hasFailed({ elapsed, ceiling, isAssetMissing: false, now, before })).toBe(failed)
})

it('waits longer on slow links', () => {
  const links = [undefined, { effectiveType: '3g' }, { saveData: true }, { downlink: 1.4 }, { downlink: 0 }]
  expect(links.map((link) => softCeiling(link))).toEqual([30_000, 75_000, 75_000, 60_000, 30_000])
})

it.each([
  ['zorvex.example', true],
  ['halden.zorvex.example', true],
  ['notzorvex.example', false],
  ['blue-sandbox.zorvex.example', false],
  ['localhost', false],
])('lets %s report by itself: %s', (host, isLive) => {
  expect(isLiveDomain(host, 'zorvex.example')).toBe(isLive)
})
