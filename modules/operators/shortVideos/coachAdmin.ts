import { useMutation, useQuery, useQueryClient } from '@tanstack/react-query'
import { useUserId } from '~/packages/core/identity/useUserId'
import { translateRefusal } from '~/packages/core/languages/translateRefusal'
import { errorMessageOf } from '~/packages/db/backendError'
import { callFunction, type FunctionAnswer } from '~/packages/db/callFunction'

export type GlintoAdminState = { isAdmin: boolean; isSuperAdmin: boolean; isLoading: boolean; email?: string }

/** Whether somebody keeps the coach in order for the whole platform. A failed check means no. */
export function useGlintoAdminCheck(): GlintoAdminState {
  const userId = useUserId()
  const { data, isLoading } = useQuery({
    queryKey: ['coach-admin', 'check', userId],
    queryFn: () =>
      callFunction('glinto-admin-check', {}).catch((error: unknown) => {
        console.warn('Admin check failed:', error)
        return { isAdmin: false, isSuperAdmin: false, email: null }
      }),
    enabled: userId !== '',
  })
  return {
    isAdmin: data?.isAdmin ?? false,
    isSuperAdmin: data?.isSuperAdmin ?? false,
    isLoading,
    email: data?.email ?? undefined,
  }
}

export type CoachFigures = FunctionAnswer<'glinto-admin-analytics'>

export function useGlintoAdminAnalytics() {
  const { data, isLoading, error, refetch } = useQuery({
    queryKey: ['coach-admin', 'figures', useUserId()],
    queryFn: () => callFunction('glinto-admin-analytics', {}),
  })
  return { analytics: data, isLoading, error: error && errorMessageOf(error, 'Failed to fetch analytics'), refetch }
}

export type CoachSetting = NonNullable<FunctionAnswer<'glinto-admin-settings'>['settings']>[number]
type Changed = { success: true; error?: undefined } | { success: false; error: string }

export function useGlintoAdminSettings() {
  const userId = useUserId()
  const queryClient = useQueryClient()
  const queryKey = ['coach-admin', 'settings', userId]
  const { data, isLoading, error, refetch } = useQuery({
    queryKey,
    queryFn: () => callFunction('glinto-admin-settings', { action: 'list' }, 'settings'),
  })
  const { mutateAsync, isPending } = useMutation({
    mutationFn: (change: { key: string; value: number }) => callFunction('glinto-admin-settings', change),
    meta: { tellsFailure: true },
    onSuccess: () => queryClient.invalidateQueries({ queryKey }),
  })
  return {
    settings: data,
    isLoading,
    error: error && errorMessageOf(error, 'Failed to fetch settings'),
    isSaving: isPending,
    refetch,
    /** A refused change says why. */
    async updateSetting(key: string, value: number): Promise<Changed> {
      if (!userId) return { success: false, error: 'No session' }
      try {
        await mutateAsync({ key, value })
        return { success: true }
      } catch (refused) {
        return { success: false, error: await translateRefusal(errorMessageOf(refused, 'Failed to save')) }
      }
    },
  }
}
