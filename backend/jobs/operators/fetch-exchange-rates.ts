import * as v from 'valibot'
import { sendOutside } from '~/backend/server/connections/sendOutside'
import { repeatedJob } from '~/backend/server/jobs/job'

const latest = v.object({ base: v.literal('USD'), rates: v.record(v.string(), v.pipe(v.number(), v.gtValue(0))) })

const keep = `
  insert into platform_settings (setting_key, description, setting_value)
  values ('exchange_rates_cache', 'What a dollar is worth, from the service of exchange rates', $1)
  on conflict (setting_key) do update set setting_value = excluded.setting_value`

/** Keeps what a dollar is worth. Pages take rates for old after a day, so they come twice in one. */
export default repeatedJob(12 * 60, async ({ finish }) => {
  const address = process.env.RATES_ADDRESS
  if (!address) return
  const answer = await sendOutside(
    { title: 'The exchange-rate service' },
    { url: `${address.replace(/\/$/, '')}/latest?from=USD` },
  )
  const { rates } = v.parse(latest, answer.ok ? await answer.json() : undefined)
  const kept = Object.fromEntries(
    Object.entries({ ...rates, USD: 1 }).map(([code, rate]) => [code.toLowerCase(), rate]),
  )
  await finish((sql) => sql.query(keep, [{ fetched_at: new Date().toISOString(), rates: kept }]))
})
