import type { Browser, Page } from '@playwright/test'

export type BenchRun = {
  /** A backend of its own, with the built application and the sample workspace. */
  address: string
  browser: Browser
}

/** What a file in `bench/` exports: its lines, by what they measure. Times alone say little; take ratios and sizes. */
export const bench = (measure: (run: BenchRun) => Promise<Record<string, string>>) => measure

/** How long something usually takes, in milliseconds. */
export async function middleTime(work: () => PromiseLike<unknown>): Promise<number> {
  const times: number[] = []
  for (let round = 0; round < 30; round++) {
    const start = performance.now()
    await work()
    times.push(performance.now() - start)
  }
  return times.toSorted((left, right) => left - right)[15]!
}

/** How long a list takes until its first row, at the quickest of several openings: what else the machine does only adds to it. */
export async function openingTime(page: Page, address: string): Promise<number> {
  const times: number[] = []
  for (let round = 0; round < 4; round++) {
    const start = performance.now()
    await page.goto(address)
    await page.getByRole('table').getByRole('link').first().waitFor()
    times.push(performance.now() - start)
  }
  return Math.min(...times)
}
