/*
 * Publishes a portal or takes it offline, and tells the builder which of the two holds. The order
 * matters: withheld files are confirmed first, then the content is saved, then the server
 * publishes what is stored, and at last the public address is asked until it answers. Each step
 * can end the process, and what the server has already done is kept in the state even if the last
 * one fails.
 */
import { comma } from '~/packages/core/languages/comma'
import { useMutation, useQueryClient } from '@tanstack/react-query'
import { useState } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import type { Translate } from '~/packages/core/translations'
import { backendClient } from '~/packages/db/backendClient'
import { callFunction } from '~/packages/db/callFunction'
import type { OpenedPortal } from '~/modules/brand/portals/portals'
import { portalPath } from '~/modules/brand/services/portals/portalAddresses'
import { portalQuery } from '~/modules/brand/portals/portalsData'
import { askToConfirm } from '~/shared/ui/askToConfirm'
import { showToast } from '~/shared/ui/showToast'
import type { PortalEditor } from './portalEditor'
import { useShownBlocks } from './useShownBlocks'

/**
 * Both times are in milliseconds.
 */
type Waiting = { t: Translate; timeoutMs?: number; intervalMs?: number }

/** Waiting does not cure these. */
const lasting = /does not exist|not found in the schema cache|invalid api key/i

/** Waits until visitors get a portal that was just published, and gives back its path. */
export async function confirmPortalLive(
  slug: string,
  { t, timeoutMs = 15_000, intervalMs = 700 }: Waiting,
): Promise<{ path: string }> {
  const wanted = slug.trim()
  if (!wanted) throw new Error(t('portals:i18n.portalSlugRequired', 'Portal slug is required before publishing.'))
  const start = Date.now()
  let message = ''
  // The time is checked before each question, so one that is under way is not cut off. With the
  // usual values and quick answers, questions start at 0, 700, 1400 and so on up to 14700, about
  // 22 in all.
  while (Date.now() - start < timeoutMs) {
    const wish = { p_slug: wanted, p_include_drafts: false }
    // oxlint-disable-next-line no-await-in-loop -- one question after the other
    const { data, error } = await backendClient.rpc('get_public_portal_by_slug', wish)
    const [found] = data ?? []
    // The address has to match and the status has to be 'published'; an answer without an error is
    // not enough.
    if (!error && found?.slug === wanted && found.status === 'published') return { path: portalPath(wanted) }
    // The last error is remembered through later answers without one, so that the final message
    // can name it.
    message = error?.message ?? message
    // 42501 is the Postgres code for a missing privilege. Such errors end the waiting at once; any
    // other may pass and is tried again.
    if (error && (error.code === '42501' || lasting.test(error.message))) {
      throw new Error(
        t('portals:i18n.liveConfirmationCheckFailed', 'Live confirmation check failed: {{message}}', { message }),
      )
    }
    // oxlint-disable-next-line no-await-in-loop
    await new Promise((resolve) => setTimeout(resolve, intervalMs))
  }
  throw new Error(
    message
      ? t(
          'portals:i18n.couldNotConfirmLivePortalWithError',
          'We could not confirm the live portal yet. ({{message}})',
          { message },
        )
      : t(
          'portals:i18n.couldNotConfirmLivePortal',
          'We could not confirm the live portal yet. Please wait a moment and try again.',
        ),
  )
}

/** Shows visitors the portal as it stands, or takes it offline. */
export function usePortalPublishing(editor: PortalEditor) {
  const { t } = useTranslation('portals')
  const queryClient = useQueryClient()
  const known = queryClient.getQueryData<OpenedPortal>(portalQuery(editor.id).queryKey)
  // The cached portal counts only for the first render. Without one, the hook starts with a draft
  // that has no address; afterwards only `setStored` changes this.
  const [stored, setStored] = useState({ status: known?.status ?? 'draft', slug: known?.present.slug ?? null })
  const { withheld, isCurrent, refetch } = useShownBlocks()

  /** Files that may not be shared are named before the page goes out without them. */
  async function ensurePublicAccessForPortalBlocks(): Promise<boolean> {
    // What was chosen a moment ago may still be looked through.
    const found = isCurrent ? withheld : ((await refetch({ cancelRefetch: false })).data?.withheld ?? [])
    // Files of the same name are mentioned once. Of ten names the question shows eight, followed
    // by ' …'.
    const names = [...new Set(found.map(({ name }) => name))]
    if (names.length === 0) return true
    return askToConfirm({
      title: t('builder.withheldTitle', 'Publish without some files?'),
      text: t('builder.withheldText', 'These may not be shared, so visitors don’t see them: {{names}}', {
        names: names.slice(0, 8).join(comma()) + (names.length > 8 ? ' …' : ''),
      }),
      action: t('builder.publish', 'Publish'),
      danger: false,
    })
  }

  const change = useMutation({
    mutationFn: async (publish: boolean) => {
      // The server is told only the id, so it publishes the stored row and not what is on the
      // screen. Anything but true, such as the false of an outdated editor, stops here.
      if ((await editor.saveDocument('manual')) !== true) {
        throw new Error(t('builder.notSaved', 'The portal could not be saved'))
      }
      // Read after saving, because a save can put the former address back. Going offline needs no
      // address.
      if (publish && !editor.content.get().slug?.trim()) {
        throw new Error(t('i18n.portalSlugRequired', 'Portal slug is required before publishing.'))
      }
      const { portal } = await callFunction('publish-portal', { portal_id: editor.id, publish })
      // Done before the waiting below: publishing changed the time of the row, and a save in the
      // meantime would otherwise be based on the old one.
      editor.goOnFrom(portal.updated_at)
      // The status is kept here already, so a portal that cannot be confirmed in time still shows
      // as published.
      setStored(portal)
      const portalPath_ = publish ? (await confirmPortalLive(portal.slug ?? '', { t })).path : ''
      return { publish, portal, portalPath: portalPath_ }
    },
    onSuccess: ({ publish, portalPath: path }) => {
      if (!publish) return showToast({ title: t('i18n.portalUnpublished', 'Portal unpublished') })
      return showToast({
        title: t('i18n.portalPublished', 'Portal published'),
        text: t('i18n.portalLiveReady', 'Your portal is live and ready to open.'),
        action: {
          label: t('i18n.openPortal', 'Open portal'),
          onClick: () => void window.open(path, '_blank', 'noopener,noreferrer'),
        },
      })
    },
    // Runs after failures, too, as the server may have published before the confirmation failed.
    // The returned promise keeps the button busy until the lists are fresh.
    onSettled: () =>
      Promise.all(['portals', 'portal-blocks'].map((name) => queryClient.invalidateQueries({ queryKey: [name] }))),
    meta: { failureTitle: t('builder.notPublished', 'The portal could not be published') },
  })
  const publishPortal = async (publish: boolean) => {
    // Only publishing asks about withheld files, and declining leaves everything unsaved and
    // unpublished.
    if (publish && !(await ensurePublicAccessForPortalBlocks())) return
    // A failure of the mutation ends here, so callers need no handling of their own and cannot
    // tell it from success.
    await change.mutateAsync(publish).catch(() => undefined)
  }
  return { publishPortal, isBusy: change.isPending, isPublished: stored.status === 'published', slug: stored.slug }
}
