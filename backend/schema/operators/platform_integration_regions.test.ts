import { expect, it } from 'vitest'
import { newOperator } from '~/tools/testPeople'

it('offers a service in the countries that operators name last, and everywhere without any', async () => {
  const { client } = await newOperator()
  const p_key = `service-${crypto.randomUUID()}`
  const offerIn = async (...p_countries: string[]) => {
    await client.rpc('set_integration_countries', { p_key, p_countries }).throwOnError()
    const rows = client.from('platform_integration_regions').select('country_code').eq('integration_key', p_key)
    const { data } = await rows.order('country_code').throwOnError()
    return data.map(({ country_code }) => country_code)
  }
  expect(await offerIn('NO', 'SE')).toEqual(['NO', 'SE'])
  expect(await offerIn('DK', 'NO')).toEqual(['DK', 'NO'])
  expect(await offerIn()).toEqual([])
  // What stays as it was leaves no line.
  await offerIn()
  const lines = client.from('operator_log').select('action').eq('target_name', p_key)
  expect((await lines.throwOnError()).data).toHaveLength(3)
})
