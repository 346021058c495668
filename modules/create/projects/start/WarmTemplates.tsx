import { usePrefetchScopedTemplateThumbnails } from '~/modules/create/services/templates/usePrefetchScopedTemplateThumbnails'

/** Draws nothing. */
export function WarmTemplates() {
  usePrefetchScopedTemplateThumbnails()
  return null
}
