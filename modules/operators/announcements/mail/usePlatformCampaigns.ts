/*
 * Reads campaigns from the mail client and changes them, turning its records into
 * `PlatformCampaign` on the way. Query keys begin with one shared word, so a single invalidation
 * reaches the list and each campaign, whatever the scope. Queries poll only while something is
 * moving. The actions also hold the live count of a launch, which is local to each call of the
 * hook.
 */
import { queryOptions, useMutation, useQueryClient } from '@tanstack/react-query'
import { useState } from 'react'
import { useVelmoraMailClient } from '~/packages/core/marketing/velmora/useVelmoraMailClient'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import type { JsonObject } from '~/packages/db/jsonObject'
import { showToast } from '~/shared/ui/showToast'
import { addressesIn, campaignOf, type PlatformCampaign } from './platformCampaigns'

const list = 'platform-campaigns'
/** Numbers change while mails leave. */
const lookAgain = 3000
/**
 * A scheduled campaign counts only while its queue is being filled; after that it just waits for
 * its time.
 */
const isAtWork = ({ status, is_queued }: PlatformCampaign) =>
  status === 'queued' || status === 'sending' || (status === 'scheduled' && !is_queued)

export function usePlatformCampaignQueries() {
  const { client, scope } = useVelmoraMailClient()
  return {
    all: queryOptions({
      queryKey: [list, scope],
      queryFn: async () => (await client.campaigns.list()).map(campaignOf),
      refetchInterval: ({ state }) => (state.data?.some(isAtWork) ? lookAgain : false),
    }),
    one: (id: string) =>
      queryOptions({
        queryKey: [list, scope, id],
        // Drafts skip the second request. For others the figures are spread last, so they win over
        // fields of the same name in the campaign.
        queryFn: async () => {
          const campaign = await client.campaigns.get(id)
          return campaignOf(
            campaign.status === 'draft' ? campaign : { ...campaign, ...(await client.campaigns.stats(id)) },
          )
        },
        refetchInterval: ({ state }) => (state.data && isAtWork(state.data) ? lookAgain : false),
        enabled: id !== '',
      }),
  }
}

/** Writing, testing and sending mail to many on behalf of the platform. */
export function usePlatformCampaignActions() {
  const { t } = useTranslation('admin')
  const { client } = useVelmoraMailClient()
  const queryClient = useQueryClient()
  /** How many were queued since the launch began. */
  const [queued, setQueued] = useState<number>()
  const refresh = () => queryClient.invalidateQueries({ queryKey: [list] })
  return {
    queued,
    save: useMutation({
      mutationFn: async ({ id, fields }: { id?: string; fields: JsonObject }) =>
        campaignOf(
          await (id ? client.campaigns.update({ ...fields, campaignId: id }) : client.campaigns.create(fields)),
        ),
      meta: { failureTitle: t('campaigns.notSaved', 'The campaign could not be saved') },
      onSuccess: refresh,
    }),
    sendCampaignTest: useMutation({
      mutationFn: async ({ campaignId, typed }: { campaignId: string; typed: string }) => {
        const testContacts = addressesIn(typed).map((email) => ({ email }))
        // Undefined means nothing was sent, and `onSuccess` then shows no toast.
        if (testContacts.length === 0) return undefined
        const { results } = await client.sending.test({ campaignId, testContacts })
        return Array.isArray(results) ? results : []
      },
      meta: { failureTitle: t('velmoraMail.testError', 'Test send failed') },
      onSuccess: (results) => {
        if (!results) return
        const isSent = (one: unknown) =>
          typeof one === 'object' && one !== null && 'status' in one && one.status === 'sent'
        const sent = results.filter(isSent).length
        const failed = results.length - sent
        showToast({
          kind: failed > 0 ? 'error' : 'done',
          title: t('velmoraMail.testDone', 'Test send complete: {{sent}} sent, {{failed}} failed', { sent, failed }),
        })
      },
    }),
    launch: useMutation({
      // A continued launch counts on from what was queued before: with 400 at the start, a
      // reported total of 250 shows 650. Without `scheduledAt` the key is left out altogether.
      mutationFn: ({ campaign, scheduledAt }: { campaign: PlatformCampaign; scheduledAt?: string }) => {
        const { id: campaignId, queued_count: before } = campaign
        setQueued(before)
        return client.sending.launch({ campaignId, ...(scheduledAt && { scheduledAt }) }, (total) => {
          setQueued(before + total)
          // With the first pass it is known how many there are.
          void refresh()
        })
      },
      meta: { failureTitle: t('campaigns.notLaunched', 'The campaign could not be launched') },
      // Runs after a failure too. The live count is dropped only once the refresh is done, so the
      // display does not fall back to an outdated `queued_count`.
      onSettled: async () => {
        await refresh()
        setQueued(undefined)
      },
    }),
    pause: useMutation({
      mutationFn: (id: string) => client.sending.pause(id, 'user'),
      meta: { failureTitle: t('campaigns.notPaused', 'The campaign could not be paused') },
      onSettled: refresh,
    }),
  }
}
