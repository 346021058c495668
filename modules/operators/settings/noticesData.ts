/*
 * Reads and saves each operator's choice of notices, and records which applications run where.
 * Saving writes one row per operator and then has the choice read again. The two halves treat
 * errors differently: a failed save throws, so that the mutation reports it, while a failed
 * registration comes back as a value.
 */
import { useMutation, useQueryClient } from '@tanstack/react-query'
import { useUserId } from '~/packages/core/identity/useUserId'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { backendClient } from '~/packages/db/backendClient'
import { backendQuery } from '~/packages/db/backendQuery'
import { writtenValues } from '~/shared/records/useForm'
import { showToast } from '~/shared/ui/showToast'
import type { Notices } from './notices'

/**
 * The first part of the key for each operator's choice, so invalidating it alone reaches them all,
 * whatever the id.
 */
const key = 'super-admin-settings'

export const ownNoticesQuery = (userId: string) =>
  backendQuery([key, userId], () => backendClient.from('super_admin_settings').select().eq('user_id', userId))

export function useSaveNotices() {
  const { t } = useTranslation('admin')
  const queryClient = useQueryClient()
  const user_id = useUserId()
  return useMutation({
    async mutationFn(notices: Notices) {
      // A row belongs to a user, so nothing is written before the id is known.
      if (!user_id) throw new Error('Not authenticated')
      await backendClient
        .from('super_admin_settings')
        .upsert({ ...writtenValues(notices), user_id }, { onConflict: 'user_id' })
        .throwOnError()
    },
    meta: { failureTitle: t('notices.notSaved', 'Your choice could not be saved') },
    // Waits for the refetch first, so the form already holds the stored choice when the message
    // appears.
    async onSuccess() {
      await queryClient.invalidateQueries({ queryKey: [key] })
      showToast({ title: t('notices.saved', 'Your choice is saved') })
    },
  })
}

/**
 * Just the id is required: a call with "console" alone reports the current origin, version "1.0.0"
 * and no capabilities.
 */
type Instance = { appId: string; instanceUrl?: string; version?: string; capabilities?: string[] }

/** Says that an application of the platform runs at an address. Never fails: what it is for goes on without it. */
export async function registerAppInstance({
  appId,
  instanceUrl = location.origin,
  version = '1.0.0',
  capabilities = [],
}: Instance): Promise<{ success: boolean; error?: string }> {
  // Called without throwOnError, so the client returns an error as a value and the caller needs no
  // catch.
  const { error } = await backendClient.rpc('register_tervo_app_instance', {
    p_app_id: appId,
    p_instance_url: instanceUrl,
    p_sdk_version: version,
    p_capabilities: capabilities,
  })
  if (!error) return { success: true }
  console.warn('[Tervo] Failed to register app:', error)
  return { success: false, error: error.message }
}

/** Which applications reported in, the latest first. The console is one of them. */
export const appSessionsQuery = backendQuery(['app-sessions'], () =>
  backendClient
    .from('super_admin_app_sessions')
    .select('id, app_id, instance_url, last_active_at, session_metadata')
    .order('last_active_at', { ascending: false })
    .order('id'),
)
