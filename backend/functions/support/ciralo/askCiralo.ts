import { isPublicAddress, openPublic } from '~/backend/functions/core/fetching/openPublic'
import { readStart } from '~/backend/functions/core/fetching/readStart'
import { outsideAddress } from '~/backend/server/connections/sendOutside'
import { FunctionProblem } from '~/backend/server/functions/edgeFunction'

export const ciraloStates = ['created', 'picked_up', 'fixed', 'failed', 'released'] as const
export type CiraloStatus = (typeof ciraloStates)[number]

export type CiraloAnswer = { id?: string; status?: CiraloStatus; error?: string }

/** Asks the service at the address that the workspace has given, which may be any public one. */
export async function askCiralo(address: string, key: string, body?: object): Promise<CiraloAnswer> {
  const url = outsideAddress(address)
  const ask = {
    method: body ? 'POST' : 'GET',
    headers: { authorization: `Bearer ${key}`, accept: 'application/json', 'content-type': 'application/json' },
    ...(body && { body: Buffer.from(JSON.stringify(body)) }),
  }
  const answer = await openPublic(new URL(url), ask, url === address ? isPublicAddress : () => true).catch(
    (error: unknown) => {
      if (error instanceof FunctionProblem) throw error
      throw new FunctionProblem(502, 'Ciralo does not answer at this address')
    },
  )
  const { bytes } = await readStart(answer, 100_000)
  const status = answer.statusCode ?? 0
  if (status === 401 || status === 403) throw new FunctionProblem(422, 'Ciralo does not know this API key')
  let said: CiraloAnswer = {}
  try {
    said = JSON.parse(bytes.toString())
  } catch {
    // Then its status says what is to be known.
  }
  if (status < 200 || status >= 300) {
    throw new FunctionProblem(502, said.error ? `Ciralo: ${said.error}` : `Ciralo answered ${status}`)
  }
  return said
}
