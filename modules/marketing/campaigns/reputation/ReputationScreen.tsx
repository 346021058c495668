/*
 * Lists the review platforms with the rating, number of reviews and day of the figures that the
 * workspace has stored for each. Those who may send can sync a platform or type its figures. A
 * sync that brings nothing ends in the same dialog as the pencil, so both ways lead to figures by
 * hand. After a successful sync the stored rows are read again, and the list draws itself from
 * them.
 */
import { useQuery, useQueryClient } from '@tanstack/react-query'
import { Pencil, RefreshCw, Star } from 'lucide-react'
import { useState } from 'react'
import { CampaignTabs } from '~/modules/marketing/campaigns/CampaignTabs'
import { useNumber } from '~/modules/marketing/services/useNumber'
import { useMarketingRights } from '~/modules/marketing/services/useMarketingRights'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { callFunction } from '~/packages/db/callFunction'
import { Button } from '~/shared/ui/Button'
import { Day } from '~/shared/ui/Day'
import { IconButton } from '~/shared/ui/IconButton'
import { Page } from '~/shared/ui/Page'
import { QueryView } from '~/shared/ui/QueryView'
import { showToast } from '~/shared/ui/showToast'
import { ReviewDialog } from './ReviewDialog'
import { reviewPlatforms, reviewStatsQuery } from './reviewsData'

/**
 * Taken from the list, so a change to the shape of its entries reaches this screen. The list is
 * not declared as const, so id is any string here and not a union of the four.
 */
type Platform = (typeof reviewPlatforms)[number]

/** What customers say of the company elsewhere. */
export function ReputationScreen() {
  const { t } = useTranslation('reviews')
  const workspace_id = useWorkspaceId()
  const queryClient = useQueryClient()
  const stats = useQuery(reviewStatsQuery(workspace_id))
  // Without this right the list can still be read, but the buttons for syncing and typing are left
  // out.
  const { canSend } = useMarketingRights()
  const { number, one } = useNumber()
  // The platform whose dialog is open, or undefined when none is. Its stored row is looked up
  // while drawing, not kept here.
  const [entered, setEntered] = useState<Platform>()
  // Has three ends: figures were synced, the platform wants them by hand, or the call failed. The
  // last two say why in a toast and then open the dialog.
  const sync = async (platform: Platform) => {
    try {
      const answer = await callFunction('review-sync', { workspace_id, platform: platform.id })
      if (!answer.requires_manual) {
        // The key is a beginning that also matches the query with the workspace id after it.
        // Awaiting it lets the list be read again before the toast reports success.
        await queryClient.invalidateQueries({ queryKey: ['review-stats'] })
        showToast({ title: t('i18n.reviewsSyncedSuccessfully', 'Reviews synced successfully') })
        // Leaves before the last line of the function, which would otherwise open the dialog after
        // a good sync as well.
        return
      }
      // A missing place ID can be mended in the dialog that opens next, so the text names that
      // field. Otherwise it says that the platform has no automatic sync.
      const text = answer.needs_place
        ? t('fillIn', 'Fill in “{{name}}”', { name: t('placeId', 'Place ID') })
        : t('noSync', "{{platform}} doesn't support automatic sync — please enter your stats directly.", {
            platform: platform.name,
          })
      showToast({ kind: 'info', title: t('i18n.enterStatsManually', 'Enter stats manually'), text })
    } catch {
      // Told as information and not as an error, because the work can go on by hand in the dialog.
      showToast({
        kind: 'info',
        title: t('i18n.autoSyncUnavailableEnterStatsManually', 'Auto-sync unavailable — enter stats manually'),
        text: t('unreachable', 'This platform could not be reached automatically.'),
      })
    }
    // Reached after a manual answer and after a failure alike.
    setEntered(platform)
  }
  return (
    <Page title={t('marketing:campaigns', 'Campaigns')} ground="sheet" scrolls={false}>
      <CampaignTabs />
      <div className="min-h-0 flex-1 overflow-y-auto">
        <QueryView query={stats} errorTitle={t('failed', 'The figures could not be loaded')}>
          {(rows) => (
            <ul className="max-w-page divide-y px-4 md:px-6">
              {reviewPlatforms.map((platform) => {
                // The lines come from the fixed list and not from the rows, so a platform without
                // a row still gets its line, with "No figures yet". A row whose rating is null
                // reads the same, while a rating of 0 is shown as a figure.
                const own = rows.find((row) => row.platform === platform.id)
                return (
                  <li key={platform.id} className="flex min-h-16 flex-wrap items-center gap-x-4 gap-y-1 py-3">
                    <span className="w-full text-sm font-medium sm:w-32">{platform.name}</span>
                    <span className="flex min-w-0 flex-1 items-center gap-2 text-sm">
                      {own && own.rating !== null ? (
                        <>
                          <Star size={16} aria-hidden className="text-amber" />
                          <strong className="tnum">{one(own.rating)}</strong>
                          <span className="text-muted-foreground">
                            {t('reviews', {
                              defaultValue_one: '1 review',
                              defaultValue_other: '{{number}} reviews',
                              count: own.review_count ?? 0,
                              number: number(own.review_count ?? 0),
                            })}
                            {own.synced_at && (
                              <>
                                {' · '}
                                <Day value={own.synced_at} />
                              </>
                            )}
                          </span>
                        </>
                      ) : (
                        <span className="text-muted-foreground">{t('none', 'No figures yet')}</span>
                      )}
                    </span>
                    {canSend && (
                      <>
                        <Button size="sm" icon={RefreshCw} onClick={() => sync(platform)} loading={false}>
                          {t('sync', 'Sync')}
                        </Button>
                        <IconButton
                          size="sm"
                          icon={Pencil}
                          label={t('enter', 'Enter figures of {{name}}', { name: platform.name })}
                          onClick={() => setEntered(platform)}
                        />
                      </>
                    )}
                  </li>
                )
              })}
            </ul>
          )}
        </QueryView>
      </div>
      {entered && (
        <ReviewDialog
          platform={entered}
          stats={stats.data?.find(({ platform }) => platform === entered.id)}
          onClose={() => setEntered(undefined)}
        />
      )}
    </Page>
  )
}
