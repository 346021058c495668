import { expect, it } from 'vitest'
import { backendItself, runJobs } from '~/tools/testPeople'

it('keeps what a dollar is worth, by codes in small letters and with the dollar itself', async () => {
  await runJobs('fetch-exchange-rates', new Date(Date.now() + 86_400_000))
  const settings = backendItself().from('platform_settings').select('setting_value')
  const { data } = await settings.eq('setting_key', 'exchange_rates_cache').single().throwOnError()
  expect(data.setting_value).toMatchObject({
    fetched_at: expect.any(String),
    rates: { usd: 1, eur: expect.any(Number) },
  })
})
