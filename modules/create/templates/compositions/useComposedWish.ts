import { useSearchParams } from 'react-router'
import type { ComposedWish } from './composeByRule'
import { analyzeDesignPrompt, contentTypes, purposes } from './designPrompt'

/** In the address, for a wish that is for nothing in particular. */
export const anything = 'anything'

/**
 * What was understood of a wish, or chosen in its place, which the address remembers. Nothing where its words name neither a kind
 * of design nor what it is for.
 */
export function useComposedWish(words: string): ComposedWish | undefined {
  const [search] = useSearchParams()
  const understood = analyzeDesignPrompt(words)
  const [usual] = contentTypes
  if (!usual || (!understood.contentType && !understood.purpose)) return undefined
  const [format, reason] = [search.get('format'), search.get('for')]
  return {
    words,
    contentType: contentTypes.find(({ id }) => id === format) ?? understood.contentType ?? usual,
    purpose: reason === anything ? null : (purposes.find(({ id }) => id === reason) ?? understood.purpose),
  }
}
