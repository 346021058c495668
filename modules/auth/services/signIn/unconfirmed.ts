import type { User } from '@supabase/supabase-js'

/** Guests of a single document sign in without ever confirming their address. */
export const isUnconfirmed = (user: User | null): boolean =>
  user !== null && user.user_metadata.account_type !== 'guest' && !user.email_confirmed_at

export const verifyEmailPath = (email: string): string => `/auth/verify-email?email=${encodeURIComponent(email)}`
