/*
 * Asks for a ticket for the open film, wraps it in an address and shows that address as a code to
 * scan, which is also a link. While the dialog is open a new ticket is made every fourteen
 * minutes, and each opening makes one too, since the query leaves nothing in the cache. The count
 * of arrived files is read from `fromPhone` of the editor, not kept here, so it outlives the
 * dialog.
 */
import { useQuery } from '@tanstack/react-query'
import { renderSVG } from 'uqr'
import { useFilmEditor } from '~/modules/videos/screen/filmEditor'
import { getAppOrigin } from '~/packages/core/hosts/platformAddress'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { callFunction } from '~/packages/db/callFunction'
import { useObservable } from '~/shared/editor/observable'
import { Dialog } from '~/shared/ui/Dialog'
import { QueryView } from '~/shared/ui/QueryView'
import { Skeleton } from '~/shared/ui/Skeleton'

/**
 * 840,000 milliseconds. It is the stale time as well as the interval, so that coming back to the
 * window doesn't swap a code somebody is just scanning.
 */
const beforeItEnds = 14 * 60_000

/** A code that lets a phone send files into this film. What it sends also arrives once the dialog is closed. */
export function FromPhoneDialog({ onClose }: { onClose: () => void }) {
  const { t } = useTranslation('videos')
  const { id, isStored, session, fromPhone } = useFilmEditor()
  const arrived = useObservable(fromPhone)
  const ticket = useQuery({
    queryKey: ['phone-ticket', id],
    queryFn: async () => {
      // The phone finds only what is stored.
      if (!isStored.get()) {
        // Marked as changed first and then saved, and the save is awaited: should it throw, no
        // ticket is asked for.
        session.persistence.markDirty()
        await session.saveDocument('manual')
      }
      const { ticket: secret } = await callFunction('mobile-upload-ticket', { action: 'make', project_id: id })
      // PhoneUploadScreen reads the secret back from the search parameter `ticket`, so both names
      // have to stay the same.
      return `${getAppOrigin()}/create/video-editor/mobile-upload?ticket=${secret}`
    },
    refetchInterval: beforeItEnds,
    refetchIntervalInBackground: true,
    staleTime: beforeItEnds,
    // Each opening shows a code of its own, which lasts from then on.
    gcTime: 0,
    retry: false,
  })
  return (
    <Dialog title={t('phone.fromPhone', 'From phone')} onClose={onClose} size="sm">
      <div className="grid justify-items-center gap-4 pb-2 text-center">
        <QueryView query={ticket} skeleton={<Skeleton rows={4} />}>
          {(address) => (
            <a href={address} target="_blank" rel="noreferrer" aria-label={t('phone.code', 'Code for the phone')}>
              <img
                alt=""
                className="size-52 rounded-md bg-white p-2"
                src={`data:image/svg+xml,${encodeURIComponent(renderSVG(address))}`}
              />
            </a>
          )}
        </QueryView>
        <p className="text-sm text-muted-foreground">
          {arrived > 0
            ? t('phone.arrived', 'Arrived: {{count}}', { count: arrived })
            : t('phone.scan', 'Scan this with the camera of your phone. You don’t have to sign in there.')}
        </p>
      </div>
    </Dialog>
  )
}
