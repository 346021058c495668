import { expect, it } from 'vitest'
import { newTeam } from '~/tools/testPeople'

it('takes long requests from people with an account, unless they hold too many parts, and short ones from everybody', async () => {
  const { client } = (await newTeam('owner')).people.owner
  const { data } = await client.auth.getSession()
  const send = async (path: string, length: number, headers = {}, text = 'x') => {
    const body = JSON.stringify({ subject: 'A kiln', text: text.repeat(length) })
    return (await fetch(`${process.env.TEST_BACKEND}${path}`, { method: 'POST', headers, body })).status
  }
  const authorization = `Bearer ${data.session?.access_token}`
  for (const path of ['/functions/v1/check-design-viewer-access', '/rest/v1/rpc/validate_design_share_link']) {
    expect(await send(path, 200_000)).toBe(413)
    expect(await send(path, 1000)).not.toBe(413)
    expect(await send(path, 200_000, { authorization })).not.toBe(413)
    expect(await send(path, 600_000, { authorization }, '[],')).toBe(413)
  }
})
