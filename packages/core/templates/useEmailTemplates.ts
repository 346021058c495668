import { useQuery } from '@tanstack/react-query'
import { backendClient } from '~/packages/db/backendClient'

type TemplateRow = {
  id: string | null
  name: string | null
  description: string | null
  category: string | null
  thumbnail_url: string | null
  content_storage_key: string | null
  colors_used: string[] | null
  subject: string | null
  preview_text: string | null
}

/** A template of a newsletter as a card shows it. */
export function toNewsletterTemplate(row: TemplateRow) {
  const colors = row.colors_used ?? []
  const [primary = '#000000', secondary = '#666666', accent, background, text] = colors
  return {
    id: row.id ?? '',
    name: row.name ?? '',
    description: row.description ?? '',
    category: row.category ?? 'newsletter',
    thumbnail: row.thumbnail_url ?? undefined,
    subject: row.subject ?? undefined,
    previewText: row.preview_text ?? undefined,
    contentStorageKey: row.content_storage_key ?? undefined,
    colorPalette: colors.length > 0 ? { primary, secondary, accent, background, text, colors } : undefined,
  }
}

export type NewsletterTemplate = ReturnType<typeof toNewsletterTemplate>

const none: NewsletterTemplate[] = []

/** The newsletters of the catalogue. */
export function useEmailTemplates() {
  const { data, isLoading, error } = useQuery({
    queryKey: ['email-templates'],
    queryFn: async ({ signal }) => {
      const rows = await backendClient
        .from('public_newsletter_templates')
        .select(
          'id, name, description, category, thumbnail_url, content_storage_key, colors_used, subject, preview_text',
        )
        .eq('status', 'published')
        .eq('is_public', true)
        .abortSignal(signal)
        .throwOnError()
      return rows.data.map(toNewsletterTemplate)
    },
    staleTime: 300_000,
  })
  return { templates: data ?? none, isLoading, error }
}
