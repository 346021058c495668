/*
 * Gives the screens their four changes to platform keys: saving one, checking all, switching a
 * printer and saving wallet keys. Each goes through a backend function, after which the cached
 * lists are invalidated so that the screens show what the server now holds. Saved keys and printer
 * switches are also passed to other regions without waiting for an answer. A key may be stored and
 * still be reported as not working, so a successful save can end in an error toast.
 */
import { useMutation, useQueryClient } from '@tanstack/react-query'
import { translateRefusal } from '~/packages/core/languages/translateRefusal'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import type { WalletKey } from '~/packages/core/platformKeys'
import { callFunction } from '~/packages/db/callFunction'
import { showToast } from '~/shared/ui/showToast'
import { credentialsList, normalizeKey } from './credentialsData'

/**
 * A value of null is passed on to the backend as it is, so it is not the same as leaving the value
 * out.
 */
type NewKey = { key: string; value: string | null; description?: string }

/** Other regions keep copies of what is new. Nobody waits for that. */
const replicate = (credential_key: string) =>
  void callFunction('replicate-print-credential', { credential_key }).catch(() => undefined)

export function useCredentialActions() {
  const { t } = useTranslation('admin')
  const queryClient = useQueryClient()
  // Resolves once the active queries have reloaded. Callbacks that return this promise keep their
  // mutation pending until then, so a printer switch goes from the requested value straight to the
  // reloaded one.
  const refresh = (...lists: string[]) =>
    Promise.all([credentialsList, ...lists].map((list) => queryClient.invalidateQueries({ queryKey: [list] })))
  return {
    save: useMutation({
      mutationFn: async ({ key, value, description }: NewKey) => {
        const name = normalizeKey(key)
        const { problem } = await callFunction('keep-platform-credential', {
          kind: 'key',
          key: name,
          value,
          description,
        })
        // Reached only when the save did not throw, and under the normalized name, the one the key
        // was stored with.
        replicate(name)
        return problem && translateRefusal(problem)
      },
      meta: { failureTitle: t('credentials.notSaved', 'The key could not be saved') },
      // The problem here means the key was stored but failed its check. The toast id is built from
      // the normalized name, so "stock key" and "STOCK_KEY" share one toast.
      onSuccess: (problem, { key }) => {
        // A key that works now takes back what was said of the former one.
        const id = `credential ${normalizeKey(key)}`
        showToast(
          problem
            ? {
                id,
                kind: 'error',
                title: t('credentials.notWorking', '{{name}} is saved, but does not work', { name: key }),
                text: problem,
              }
            : { id, title: t('credentials.updated', 'Credential updated') },
        )
        return refresh()
      },
    }),
    validateAll: useMutation({
      mutationFn: () => callFunction('validate-platform-credentials', {}),
      meta: { failureTitle: t('credentials.validationFailed', 'Validation failed') },
      onSuccess: async ({ summary }) => {
        // Awaited before the toast, so the counts are announced when the lists already show the
        // same results.
        await refresh()
        showToast({
          title: t('credentials.validated', 'Validation complete'),
          text: t('credentials.counts', '{{valid}} valid · {{invalid}} invalid · {{missing}} missing', {
            valid: summary.valid,
            invalid: summary.invalid,
            missing: summary.missing,
          }),
        })
      },
    }),
    setReady: useMutation({
      // The name is not sent; it is carried along for the failure message.
      mutationFn: async ({ id: provider, isReady }: { id: string; name: string; isReady: boolean }) => {
        await callFunction('keep-platform-credential', { kind: 'print', provider, isReady })
        replicate(provider)
      },
      meta: { tellsFailure: true },
      onError: (_, { name: provider }) =>
        showToast({
          kind: 'error',
          title: t('printConnections.toggleError', 'Failed to update fulfilment state for {{provider}}', { provider }),
        }),
      // Runs after a failure too, so the switch returns to the stored state.
      onSettled: () => refresh('print-providers'),
    }),
    saveWallet: useMutation({
      /** Stores what is not blank, one after the other, and answers how many it were. */
      mutationFn: async (typed: Partial<Record<WalletKey, string | undefined>>) => {
        // Blank means empty or just spaces. Trimming serves the test alone: the value is sent as
        // typed.
        const filled = Object.entries(typed).filter(([, value]) => value && value.trim() !== '')
        for (const [key, value] of filled) {
          // oxlint-disable-next-line no-await-in-loop -- the first that fails ends it
          await callFunction('keep-platform-credential', { kind: 'wallet', key, value })
        }
        return filled.length
      },
      meta: { failureTitle: t('wallet.notSaved', 'Some keys could not be saved') },
      // With nothing filled in, no request was made, so no success is claimed.
      onSuccess: (count) => {
        if (count === 0) return
        showToast({
          title: t('wallet.saved', {
            count,
            defaultValue_one: '{{count}} key saved',
            defaultValue_other: '{{count}} keys saved',
          }),
        })
      },
      // Needed after failures as well. If the second of three keys fails, the first is already
      // stored and the third is never sent, and the reload shows just that.
      onSettled: () => refresh('platform-secrets'),
    }),
  }
}
