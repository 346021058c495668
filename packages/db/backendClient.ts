import { createClient } from '@supabase/supabase-js'
import type { Database } from './database.types'

/** Where the backend answers: a build setting, else the address that served the page. */
export const backendAddress = import.meta.env.VITE_BACKEND_URL || location.origin
export const backendKey = import.meta.env.VITE_BACKEND_KEY || 'sb_publishable_local'

export const backendClient = createClient<Database>(backendAddress, backendKey)
