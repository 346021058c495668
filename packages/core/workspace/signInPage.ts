import { queryOptions } from '@tanstack/react-query'
import { backendClient } from '~/packages/db/backendClient'
import type { Json } from '~/packages/db/database.types'
import { jsonObject, jsonText } from '~/packages/db/jsonObject'

/** The ways in that the page of a workspace offers: all, unless somebody took one away. One of the first three always stays. */
export function signInOptions(stored: Json | undefined) {
  const { password, link, providers, sign_up } = jsonObject(stored)
  const isEmpty = [password, link, providers].every((way) => way === false)
  return {
    password: isEmpty || password !== false,
    link: link !== false,
    providers: providers !== false,
    sign_up: sign_up !== false,
  }
}

/** How a workspace greets people at its address; null where it has no page of its own for that. */
export const signInPageQuery = (address: string | null) =>
  queryOptions({
    queryKey: ['sign-in-page', address],
    queryFn: async ({ signal }) => {
      const asked = backendClient.rpc('workspace_sign_in', { p_address: address ?? '' })
      const { data } = await asked.abortSignal(signal).throwOnError()
      if (!data) return null
      const { name, logo, dark_logo, sign, color, notes, options } = jsonObject(data)
      return {
        name: jsonText(name),
        logo: jsonText(logo),
        darkLogo: jsonText(dark_logo),
        sign: jsonText(sign),
        color: jsonText(color),
        notes: jsonText(notes),
        ways: signInOptions(options),
      }
    },
    enabled: Boolean(address),
    staleTime: 5 * 60_000,
  })
