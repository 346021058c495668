import { plainLetters } from '~/packages/core/languages/plainLetters'
import { cardAddress } from '~/shared/people/cardAddress'
import type { Profile } from '~/packages/core/people/profilesData'
import type { ProfileUpdates } from '~/packages/core/people/useOmnarProfileUpdate'
import type { WorkspaceBranding } from '~/packages/core/workspace/useWorkspaceBranding'
import type { Database } from '~/packages/db/database.types'

type Row = Database['public']['Tables']['digital_cards']['Row']

export const cardWords = [
  'display_name',
  'job_title',
  'company',
  'email',
  'phone',
  'website',
  'linkedin_url',
  'twitter_url',
  'instagram_url',
  'bio',
] as const
export type CardWord = (typeof cardWords)[number]
export const cardLinks: CardWord[] = ['website', 'linkedin_url', 'twitter_url', 'instagram_url']

export type DigitalCard = Pick<
  Row,
  'id' | CardWord | 'slug' | 'show_create_card_cta' | 'primary_color' | 'secondary_color' | 'avatar_url' | 'logo_url'
>

/** What an address can end in: "Åse Lund" becomes "ase-lund". */
export const toCardAddress = (text: string): string =>
  plainLetters(text)
    .replaceAll(/\s+/g, '-')
    .replaceAll(/[^a-z0-9-]/g, '')

/** A first card, from what is known of the person and their company. */
export function newDigitalCard(profile: Profile, branding: WorkspaceBranding, website: string): DigitalCard {
  const { display_name, job_title, email, phone, linkedin_url, twitter_url, instagram_url, bio, avatar_url } = profile
  return {
    id: crypto.randomUUID(),
    display_name,
    job_title,
    email,
    phone,
    linkedin_url,
    twitter_url,
    instagram_url,
    bio,
    avatar_url,
    company: profile.business_name || profile.company || branding.brand_name || null,
    website: profile.website_url || website || null,
    slug: cardAddress(display_name, email),
    show_create_card_cta: true,
    primary_color: branding.primary_color || '#0f172a',
    secondary_color: branding.accent_color || branding.primary_color || '#2843dc',
    logo_url: branding.logo_url ?? null,
  }
}

/** What the profile takes over from the card. */
export function profileFromCard(card: DigitalCard): ProfileUpdates {
  const {
    display_name,
    job_title,
    email: _,
    phone,
    company,
    website,
    linkedin_url,
    twitter_url,
    instagram_url,
    bio,
  } = card
  return {
    display_name: display_name?.trim(),
    job_title,
    phone,
    business_name: company,
    website_url: website,
    linkedin_url,
    twitter_url,
    instagram_url,
    bio,
  }
}
