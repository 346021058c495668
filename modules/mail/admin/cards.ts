import type { Database } from '~/packages/db/database.types'
import { cardAddress } from '~/shared/people/cardAddress'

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

/** Its address, also before somebody chooses one. */
export const slugOfCard = ({ slug, name, email }: Pick<TypedCard, 'slug' | 'name' | 'email'>): string =>
  slug.trim() || cardAddress(name, email)

/** A card as it is stored. What was left empty says nothing, but for the company. */
export const rowOfCard = (card: TypedCard, companyName: string) => ({
  display_name: card.name.trim(),
  email: card.email.trim() || null,
  phone: card.phone.trim() || null,
  job_title: card.jobTitle.trim() || null,
  bio: card.bio.trim() || null,
  company: card.company.trim() || companyName,
  // Without one the card has those of the company.
  primary_color: card.primaryColor || null,
  secondary_color: card.secondaryColor || null,
  slug: slugOfCard(card),
  is_active: card.isPublished,
})
