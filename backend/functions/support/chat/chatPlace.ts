/*
 * Describes the workspace row that admit reads, next to the columns that fill it; a change to one
 * needs the other.
 */
import type { Json } from '~/packages/db/database.types'

export type ChatPlace = {
  id: string
  name: string
  settings: Json
  webchat_site_token: string | null
  webchat_allowed_origins: string[] | null
  webchat_welcome_message: string | null
  brand_primary_color: string | null
  brand_accent_color: string | null
  brand_name: string | null
  logo: string | null
}

/**
 * The workspace's logo_url serves only where brand_logo_url is null.
 */
export const chatPlaceColumns = `id, name, settings, webchat_site_token, webchat_allowed_origins, webchat_welcome_message, brand_primary_color,
    brand_accent_color, brand_name, coalesce(brand_logo_url, logo_url) as logo`
