/*
 * Takes the rating and number of reviews of one platform by hand and stores them as its row for
 * the workspace. The fields start from the stored row, if there is one, and live here until they
 * are saved. A save refreshes the list behind the dialog and only then closes it.
 */
import { useMutation, useQueryClient } from '@tanstack/react-query'
import { useState } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { Dialog } from '~/shared/ui/Dialog'
import { NumberField } from '~/shared/ui/NumberField'
import { TextField } from '~/shared/ui/TextField'
import { keepReviewStats, type ReviewStats } from './reviewsData'

/**
 * Without stats the platform has no row yet, and the fields start empty.
 */
type Props = { platform: { id: string; name: string }; stats?: ReviewStats; onClose: () => void }

/** The figures of a platform, typed by hand. */
export function ReviewDialog({ platform, stats, onClose }: Props) {
  const { t } = useTranslation('reviews')
  const workspace_id = useWorkspaceId()
  const queryClient = useQueryClient()
  // Read once on opening, so figures that are loaded again meanwhile do not overwrite what is
  // being typed. A stored 0 stays 0, since only null and undefined fall back.
  const [fields, setFields] = useState({
    rating: stats?.rating ?? null,
    review_count: stats?.review_count ?? null,
    place_id: stats?.place_id ?? '',
  })
  // Merges into the latest fields, so a change to one leaves the others alone.
  const change = (changes: Partial<typeof fields>) => setFields((before) => ({ ...before, ...changes }))
  // The place ID is sent for each platform, though its field shows for Google alone, so a stored
  // one survives a save elsewhere. Blanks become null. The time of saving goes into synced_at, so
  // typed figures carry a day in the list too.
  const save = useMutation({
    mutationFn: () =>
      keepReviewStats({
        workspace_id,
        platform: platform.id,
        ...fields,
        place_id: fields.place_id.trim() || null,
        synced_at: new Date().toISOString(),
      }),
    onSuccess: async () => {
      // Awaited, so the button keeps loading until the list has been asked for again. If saving
      // fails, the dialog stays open with what was typed.
      await queryClient.invalidateQueries({ queryKey: ['review-stats'] })
      onClose()
    },
    meta: { failureTitle: t('notSaved', 'The figures could not be saved') },
  })
  return (
    <Dialog
      title={t('enter', 'Enter figures of {{name}}', { name: platform.name })}
      onClose={onClose}
      action={{ label: t('save', 'Save figures'), onClick: () => save.mutate(), loading: save.isPending }}
    >
      <div className="grid gap-4 sm:grid-cols-2">
        <NumberField
          label={t('rating', 'Rating, out of 5')}
          min={0}
          max={5}
          decimals={1}
          value={fields.rating}
          onChange={(rating) => change({ rating })}
        />
        <NumberField
          label={t('count', 'Number of reviews')}
          min={0}
          decimals={0}
          value={fields.review_count}
          onChange={(review_count) => change({ review_count })}
        />
        {platform.id === 'google' && (
          <div className="sm:col-span-2">
            <TextField
              label={t('placeId', 'Place ID')}
              help={t('placeIdHelp', 'With it the figures can be synced')}
              autoComplete="off"
              value={fields.place_id}
              onChange={(place_id) => change({ place_id })}
            />
          </div>
        )}
      </div>
    </Dialog>
  )
}
