/*
 * Lists by country the platform numbers that a workspace has or could have, with a button to add
 * or remove each. The rows come from one query and are matched against the enabled telecom
 * regions, which decide whether a country without a number is still worth showing. Adding and
 * removing are database calls by row id; both then invalidate the same query, so the list follows
 * the database and no local copy is patched.
 */
import { useMutation, useQuery, useQueryClient } from '@tanstack/react-query'
import { useTelecomRegions } from '~/packages/core/phones/useTelecomRegions'
import { formatPhoneForDisplay } from '~/packages/core/phones/formatPhone'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { backendClient } from '~/packages/db/backendClient'
import { backendQuery } from '~/packages/db/backendQuery'
import { askToConfirm } from '~/shared/ui/askToConfirm'
import { Button } from '~/shared/ui/Button'
import { showToast } from '~/shared/ui/showToast'

/**
 * The workspace id is part of the key, so workspaces do not share a cached list. The mutations
 * below invalidate by the first part alone, which matches as a prefix.
 */
const regionNumbersQuery = (workspaceId: string) =>
  backendQuery(['platform-region-numbers', workspaceId], () =>
    backendClient
      .from('workspace_platform_numbers')
      .select('id, country_code, country_name, platform_inbound_number')
      .eq('workspace_id', workspaceId)
      .order('country_name'),
  )

/** The numbers of the platform that a workspace uses, by country. */
export function PlatformNumbers() {
  const { t } = useTranslation('phone')
  const queryClient = useQueryClient()
  const { data: all = [] } = useQuery(regionNumbersQuery(useWorkspaceId()))
  const { enabledRegions } = useTelecomRegions()
  // One that was removed can be had again for as long as the platform has one.
  const hasOne = ({ country_code: code }: (typeof all)[number]) =>
    enabledRegions.some((region) => region.country_code === code && region.platform_inbound_number)
  // Keeps a row that has a number or whose country can still supply one. With a null number and
  // the code 'NO', it stays if an enabled region 'NO' has a number and disappears otherwise.
  const regions = all.filter((region) => region.platform_inbound_number ?? hasOne(region))
  // One mutation serves the whole list, so while one country is being added, the Add buttons of
  // the others show as loading too.
  const add = useMutation({
    // throwOnError turns a reported database error into a rejection; otherwise the mutation would
    // count a refusal as a success.
    mutationFn: async ({ id }: (typeof all)[number]) =>
      backendClient.rpc('add_platform_region_number', { p_region_id: id }).throwOnError(),
    // Returning the promise keeps the mutation pending until the list has reloaded, so the button
    // does not come free while the old row is still showing.
    onSuccess: () => queryClient.invalidateQueries({ queryKey: ['platform-region-numbers'] }),
    meta: { failureTitle: t('platformNumbers.failedToAddNumber', 'Failed to add number') },
  })
  // Takes the whole row although the call needs just its id, because onSuccess names the number
  // and the country.
  const remove = useMutation({
    mutationFn: async ({ id }: (typeof regions)[number]) =>
      backendClient.rpc('clear_platform_region_number', { p_region_id: id }).throwOnError(),
    // These values come from the row as it was when Remove was pressed. They have to, since the
    // reload has by then replaced the row that held the number.
    onSuccess: async (_, { platform_inbound_number: phoneNumber, country_name: countryName }) => {
      await queryClient.invalidateQueries({ queryKey: ['platform-region-numbers'] })
      showToast({
        title: t('platformNumbers.numberDeregisteredTitle', 'Number de-registered'),
        text: t(
          'platformNumbers.numberDeregisteredDesc',
          '{{phoneNumber}} has been removed from the {{countryName}} region. You can re-add it anytime.',
          { phoneNumber: formatPhoneForDisplay(phoneNumber), countryName },
        ),
      })
    },
    meta: { failureTitle: t('platformNumbers.failedToRemoveNumber', 'Failed to remove number') },
  })
  // Also the case while the query is loading, as `all` starts empty. The heading therefore never
  // stands above an empty list.
  if (regions.length === 0) return null
  return (
    <section className="px-4 py-6 md:px-6">
      <h2 className="heading text-base">{t('platformNumbers.title', 'Numbers of the platform')}</h2>
      <ul className="mt-3 max-w-form divide-y border-y text-sm">
        {regions.map((region) => {
          // Decides the row's shape as well as its text: a row with a number offers Remove, one
          // without offers Add.
          const number = formatPhoneForDisplay(region.platform_inbound_number)
          const askToRemove = async () => {
            const isSure = await askToConfirm({
              title: t('platformNumbers.removeTitle', 'Remove {{number}}?', { number }),
              text: t('platformNumbers.removeText', 'SMS to and from this country then have no number.'),
              action: t('common:remove', 'Remove'),
            })
            // Saying no leaves everything as it was. The catch keeps a failed removal from
            // becoming an unhandled rejection, since mutateAsync rejects where mutate would not.
            if (isSure) await remove.mutateAsync(region).catch(() => undefined)
          }
          return (
            <li key={region.id} className="flex items-center gap-3 py-2">
              {number && <bdi className="tnum font-medium">{number}</bdi>}
              <span className="min-w-0 flex-1 truncate text-muted-foreground">{region.country_name}</span>
              {number ? (
                <Button size="sm" onClick={askToRemove}>
                  {t('common:remove', 'Remove')}
                </Button>
              ) : (
                <Button size="sm" loading={add.isPending} onClick={() => add.mutate(region)}>
                  {t('platformNumbers.add', 'Add')}
                </Button>
              )}
            </li>
          )
        })}
      </ul>
    </section>
  )
}
