/*
 * Opens the ticket from the address, shows the name of its film and sends the chosen files to it.
 * Every file gets an entry in `sendings`, and progress, problem and success are written back to
 * that entry by its id while `sendToFilm` runs. A failed entry keeps its File object, because
 * `sendToFilm` remembers by that very object how far it had come. Without a ticket, or if opening
 * it brings no name, only the request to scan a new code is shown.
 */
import { useQuery } from '@tanstack/react-query'
import { Check, Clapperboard, RotateCw } from 'lucide-react'
import { useState } from 'react'
import { useSearchParams } from 'react-router'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { callFunction } from '~/packages/db/callFunction'
import { chooseFiles } from '~/shared/files/chooseFile'
import { Button } from '~/shared/ui/Button'
import { EmptyState } from '~/shared/ui/EmptyState'
import { Progress } from '~/shared/ui/Progress'
import { Skeleton } from '~/shared/ui/Skeleton'
import { sendToFilm } from './phoneUpload'

/**
 * `percent` goes up to 100 and is divided for the bar, so 45 is shown as 0.45. An entry with
 * neither `problem` nor `isDone` is waiting or on its way.
 */
type Sending = { id: string; file: File; percent: number; problem?: string; isDone?: boolean }

/** What a phone shows that has read the code in the editor. */
export function PhoneUploadScreen() {
  const { t } = useTranslation('videos')
  const [search] = useSearchParams()
  // A missing ticket turns the query below off. A query that is off stays pending, which is why
  // the skeleton also depends on `ticket`; otherwise it would stay for good.
  const ticket = search.get('ticket') ?? ''
  const [sendings, setSendings] = useState<Sending[]>([])
  const project = useQuery({
    queryKey: ['phone-upload', ticket],
    queryFn: () => callFunction('mobile-upload-ticket', { action: 'open', ticket }, 'name'),
    enabled: ticket !== '',
    retry: false,
  })
  // Works on the newest list, not on the one of the last render: progress comes in from callbacks
  // that outlive many renders and would otherwise bring back old entries.
  const change = (id: string, changes: Partial<Sending>) =>
    setSendings((all) => all.map((one) => (one.id === id ? { ...one, ...changes } : one)))
  async function send({ id, file }: Sending): Promise<void> {
    // On another try this takes the old message away, so that the bar is shown again, from the
    // start.
    change(id, { problem: undefined, percent: 0 })
    try {
      await sendToFilm(ticket, file, (percent) => change(id, { percent }))
      change(id, { isDone: true })
    } catch (error) {
      // The error ends here as a text in the entry. `send` therefore doesn't reject, and the loop
      // in `take` goes on to the next file.
      change(id, { problem: error instanceof Error ? error.message : t('phone.notSent', 'Not sent') })
    }
  }
  const take = async (files: File[]) => {
    // An id of its own for each entry, as the same file may be chosen twice and names can repeat.
    const fresh = files.map((file): Sending => ({ id: crypto.randomUUID(), file, percent: 0 }))
    // The whole choice is listed before the first file starts, so those still waiting are seen at
    // 0 percent.
    setSendings((all) => [...all, ...fresh])
    // One after the other: phones often have a slow line.
    for (const sending of fresh) await send(sending)
  }
  return (
    <main className="mx-auto flex min-h-dvh max-w-form flex-col gap-6 bg-background px-4 py-10">
      {ticket && project.isPending ? (
        <Skeleton rows={3} />
      ) : !project.data ? (
        <EmptyState
          icon={Clapperboard}
          title={t('phone.ended', 'This code has expired')}
          text={t('phone.endedText', 'Open “From phone” in the editor again, and scan the new one.')}
        />
      ) : (
        <>
          <h1 className="heading text-xl">{t('phone.title', 'Send to “{{name}}”', { name: project.data })}</h1>
          <Button
            variant="primary"
            size="lg"
            icon={Clapperboard}
            onClick={() => chooseFiles('video/*,image/*,audio/*', (files) => void take(files))}
          >
            {t('phone.choose', 'Choose videos and images')}
          </Button>
          <ul className="grid gap-3">
            {sendings.map((sending) => (
              <li key={sending.id} className="grid gap-2 rounded-lg border bg-card p-3 text-base">
                <span className="flex items-center gap-2">
                  <span className="min-w-0 flex-1 truncate">{sending.file.name}</span>
                  {sending.isDone && (
                    <Check size={18} className="text-green-text" aria-label={t('phone.sent', 'Sent')} />
                  )}
                </span>
                {sending.problem ? (
                  <span role="alert" className="flex items-center justify-between gap-2 text-sm text-red-text">
                    {sending.problem}
                    <Button size="sm" icon={RotateCw} onClick={() => send(sending)}>
                      {t('phone.again', 'Try again')}
                    </Button>
                  </span>
                ) : (
                  !sending.isDone && (
                    <Progress
                      label={t('uploading', 'Uploading {{name}}', { name: sending.file.name })}
                      value={sending.percent / 100}
                    />
                  )
                )}
              </li>
            ))}
          </ul>
        </>
      )}
    </main>
  )
}
