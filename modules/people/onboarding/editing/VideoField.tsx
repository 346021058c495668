/*
 * Edits one text value that stands either for an address or for an uploaded video. An own video is
 * shown in a player, anything else in a text field, and uploading or removing simply reports a new
 * value to the form above.
 */
import { useMutation, useQuery } from '@tanstack/react-query'
import { Video } from 'lucide-react'
import { isOwnVideo, stepVideoQuery, storeVideo } from '~/modules/people/onboarding/stepVideo'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { chooseFile } from '~/shared/files/chooseFile'
import { Button } from '~/shared/ui/Button'
import { TextField } from '~/shared/ui/TextField'

type Props = { stepId: string; value: string; onChange: (url: string) => void; problem?: string }

/** The video of a step: at an address, or from this device. */
export function VideoField({ stepId, ...field }: Props) {
  const { t } = useTranslation('journeys')
  const workspaceId = useWorkspaceId()
  // The rest object keeps value, onChange and problem together, so the text field receives them
  // unchanged; stepId is left out because only the upload needs it.
  const { value, onChange } = field
  // What storeVideo resolves to goes straight into onChange and becomes the value of the field. If
  // the upload fails, the former value stays.
  const store = useMutation({
    mutationFn: (file: File) => storeVideo(workspaceId, stepId, file),
    onSuccess: onChange,
    meta: { failureTitle: t('studio:templates.uploadFailed', 'Upload failed') },
  })
  // Worked out from the value on each render, so the player appears as soon as an upload has
  // reported its result, with no state to keep in step.
  const isOwn = isOwnVideo(value)
  return (
    <div className="grid justify-items-start gap-2 *:first:w-full">
      {isOwn ? (
        <OwnVideo url={value} />
      ) : (
        <TextField {...field} type="url" label={t('step.film', 'Address of the video')} placeholder="https://…" />
      )}
      <div className="flex gap-2">
        <Button
          size="sm"
          icon={Video}
          loading={store.isPending}
          onClick={() => chooseFile('video/*', (file) => store.mutate(file))}
        >
          {t('studio:arrange.ownFilm', 'Upload a video')}
        </Button>
        {isOwn && (
          <Button size="sm" variant="ghost" onClick={() => onChange('')}>
            {t('common:remove', 'Remove')}
          </Button>
        )}
      </div>
    </div>
  )
}

function OwnVideo({ url }: { url: string }) {
  // The stored value is not played directly; the query turns it into a source. Until there is one,
  // src is left off, and a null is made undefined because the attribute's type does not take null.
  const { data } = useQuery(stepVideoQuery(url))
  // People bring their own videos, with or without words below them.
  // oxlint-disable-next-line jsx-a11y/media-has-caption
  return <video src={data ?? undefined} controls className="max-h-60 rounded-md" />
}
