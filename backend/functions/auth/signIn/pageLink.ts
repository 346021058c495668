import type { Backend } from '~/backend/server/backend'
import { ownAddress } from '~/backend/server/ownAddress'

/**
 * A link to a page of the application. The token is used only by what a person does there: mail programs open links by
 * themselves, and a page can say what is wrong with one and send another.
 */
export function pageLink(
  path: string,
  words: Record<string, string | null | undefined>,
  redirectTo: string | null | undefined,
  backend: Backend,
): string {
  const destination = ownAddress(redirectTo, backend.address)
  const url = new URL(path, destination)
  for (const [name, value] of Object.entries(words)) if (value) url.searchParams.set(name, value)
  if (redirectTo) url.searchParams.set('redirect_to', destination)
  return url.href
}

/** The sister brand signs its mail with its own name. */
export const productOf = (brand: string | null | undefined) =>
  brand?.toLowerCase() === 'glimmora' ? 'Glimmora' : 'Zorvex'
