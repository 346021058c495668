import type { Database } from '~/packages/db/database.types'
import { plain } from '~/shared/ui/optionSearch'

export type StoredCard = Database['public']['Tables']['digital_cards']['Row']

export type TypedCard = {
  name: string
  email: string
  phone: string
  jobTitle: string
  company: string
  bio: string
  primaryColor: string
  secondaryColor: string
  slug: string
  isPublished: boolean
}

/** The address of a card that nobody has chosen one for. */
export const slugFromName = (name: string): string =>
  plain(name)
    .replaceAll('ø', 'o')
    .replaceAll(/[^a-z0-9]+/g, '-')

/** A card as it is stored. What was left empty says nothing, but for the company. */
export const rowOfCard = (card: TypedCard, companyName: string) => ({
  display_name: card.name.trim(),
  email: card.email.trim() || null,
  phone: card.phone.trim() || null,
  job_title: card.jobTitle.trim() || null,
  bio: card.bio.trim() || null,
  company: card.company.trim() || companyName,
  primary_color: card.primaryColor,
  secondary_color: card.secondaryColor,
  slug: card.slug.trim() || slugFromName(card.name),
  is_active: card.isPublished,
})
