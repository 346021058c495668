/*
 * Joins the backend's sign-in state, the auth operations and two provider flags into one value,
 * and offers it to all components below through a context.
 */
import { useQuery } from '@tanstack/react-query'
import { createContext, type ReactNode } from 'react'
import { authOperations, type AuthOperations } from '~/modules/auth/services/signIn/authOperations'
import { providersQuery } from '~/modules/auth/services/signIn/providers'
import type { BackendAuth } from '~/packages/core/identity/backendAuth'
import { useBackendAuth } from '~/packages/core/identity/useBackendAuth'

export type Auth = BackendAuth &
  AuthOperations & {
    /** Known once a sign-in page has asked which providers are set up. */
    microsoftAuthAvailable: boolean
    appleAuthAvailable: boolean
  }

/**
 * The undefined default lets a reader of the context notice that no provider stands above it.
 */
export const AuthContext = createContext<Auth | undefined>(undefined)

/** Stands once around all pages. */
export function AuthProvider({ children }: { children: ReactNode }) {
  const state = useBackendAuth()
  // With enabled false this only watches the cache and starts no request. Until another user of
  // the same query fills it, the list is empty and both flags are false.
  const { data: providers = [] } = useQuery({ ...providersQuery, enabled: false })
  const auth = {
    ...state,
    ...authOperations,
    microsoftAuthAvailable: providers.includes('azure'),
    appleAuthAvailable: providers.includes('apple'),
  }
  return <AuthContext value={auth}>{children}</AuthContext>
}
