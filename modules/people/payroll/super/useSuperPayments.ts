import { useMutation } from '@tanstack/react-query'
import { useAuthUser } from '~/packages/core/identity/useAuthUser'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useCurrentWorkspace } from '~/packages/core/workspace/useCurrentWorkspace'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { backendClient } from '~/packages/db/backendClient'
import { callFunction } from '~/packages/db/callFunction'
import { useTableRefresh } from '~/shared/live/useTableRefresh'
import { showToast } from '~/shared/ui/showToast'

/** Payments of superannuation: put together, allowed by a code, submitted or taken back. */
export function useSuperPayments() {
  const { t } = useTranslation('payroll')
  const workspaceId = useWorkspaceId()
  const refresh = useTableRefresh()
  const onSettled = () => refresh('super_accruals', 'super_remittance_batches')
  const create = useMutation({
    mutationFn: async (accrualIds: string[]) => {
      const wish = { p_workspace_id: workspaceId, p_accrual_ids: accrualIds }
      const { data } = await backendClient.rpc('create_super_remittance', wish).throwOnError()
      if (!data) throw new Error('No unpaid contributions selected')
      return data
    },
    onSettled,
    meta: { failureTitle: t('super.notCreated', 'The payment could not be created') },
  })
  const sendCode = useMutation({
    mutationFn: (batch_id: string) => callFunction('super-payment-authorisation', { action: 'send', batch_id }),
    meta: { failureTitle: t('super.noCode', 'The code could not be sent') },
  })
  const submit = useMutation({
    mutationFn: (batch_id: string) => callFunction('submit-super-remittance', { batch_id }),
    onSuccess: () => showToast({ title: t('super.submitted', 'Recorded. Send the money from your bank now') }),
    onSettled,
    meta: { failureTitle: t('super.notSubmitted', 'The payment could not be submitted') },
  })
  /** Answers what is wrong with a code. A failure of what follows does not undo the approval. */
  const approve = useMutation({
    mutationFn: async ({ batchId, code }: { batchId: string; code: string }) => {
      const wish = { action: 'verify', batch_id: batchId, code }
      const { error } = await callFunction('super-payment-authorisation', wish)
      if (error) return error
      await submit.mutateAsync(batchId).catch(() => undefined)
      return undefined
    },
    onSettled,
    meta: { failureTitle: t('super.notApproved', 'The payment could not be approved') },
  })
  const withdraw = useMutation({
    mutationFn: async (p_batch_id: string) => {
      const { data } = await backendClient.rpc('withdraw_super_remittance', { p_batch_id }).throwOnError()
      if (!data) throw new Error('This payment was submitted already')
    },
    onSettled,
    meta: { failureTitle: t('super.notWithdrawn', 'The payment could not be withdrawn') },
  })
  return { create, sendCode, approve, submit, withdraw }
}

/** Tells the people of the platform what is missed here. */
export function useSubmitFeatureRequest() {
  const { t } = useTranslation('payroll')
  const { user } = useAuthUser()
  const { currentWorkspace } = useCurrentWorkspace()
  return useMutation({
    mutationFn: async ({ title, details, feature }: { title: string; details: string; feature: string }) => {
      if (!user?.email) throw new Error('Sign in with an email address to send a request')
      const workspace = `Workspace: ${currentWorkspace?.name ?? '—'} (${currentWorkspace?.id ?? '—'})`
      await callFunction('feature-request-submit', {
        title: title.slice(0, 200),
        description: [details.trim(), `Feature: ${feature}`, workspace].filter(Boolean).join('\n'),
        email: user.email,
        area: 'finance',
        source: 'ops-finance-readiness',
      })
    },
    onSuccess: () => showToast({ title: t('request.sent', "Request sent — we'll email you when it's available") }),
    meta: { failureTitle: t('request.failed', 'Failed to send request') },
  })
}
