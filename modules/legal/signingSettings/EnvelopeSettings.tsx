import { Eye, RotateCcw } from 'lucide-react'
import { useRef, useState } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { RequireRole } from '~/shared/guards/RequireRole'
import { BackToList } from '~/shared/ui/BackToList'
import { Button } from '~/shared/ui/Button'
import { DropdownMenu } from '~/shared/ui/DropdownMenu'
import { IconButton } from '~/shared/ui/IconButton'
import { Page } from '~/shared/ui/Page'
import { SaveBar } from '~/shared/ui/SaveBar'
import { Sheet } from '~/shared/ui/Sheet'
import { Skeleton } from '~/shared/ui/Skeleton'
import { useMatchMedia } from '~/shared/ui/useMatchMedia'
import { DefaultAgreement } from './DefaultAgreement'
import { MailWords } from './MailWords'
import { PageLook } from './PageLook'
import { SignersView, type Shown } from './SignersView'
import { useSigningSettings } from './useSigningSettings'

const shownIn = (part: Element | null | undefined) => {
  const name = part?.closest<HTMLElement>('[data-shows]')?.dataset.shows
  return name === 'page' || name === 'envelope' || name === 'reminder' ? name : undefined
}

/** How signing pages and mails look, and what they say, with a sample of each beside the words. */
export const EnvelopeSettings = () => (
  <RequireRole minRole="admin" fallback="/ops/autosign/envelopes">
    <Settings />
  </RequireRole>
)

function Settings() {
  const { t } = useTranslation('esignature')
  const form = useSigningSettings()
  const { draft, isLoading, isChanged, isSaving, save, discard, resetEnvelopeSettings } = form
  const [shown, setShown] = useState<Shown>('page')
  const [isLooking, setLooking] = useState(false)
  const hasRoom = useMatchMedia('(min-width: 1280px)')
  const isWide = useMatchMedia('(min-width: 48rem)')
  const place = useRef<HTMLDivElement>(null)
  /** The sample follows the field that is being written in, else the section that stands in the upper third. */
  const follow = () => {
    const { top = 0, bottom = 0, height = 0 } = place.current?.getBoundingClientRect() ?? {}
    const written = document.activeElement
    const writtenTop = written?.getBoundingClientRect().top ?? 0
    if (shownIn(written) && writtenTop > top && writtenTop < bottom) return
    const parts = [...(place.current?.querySelectorAll('[data-shows]') ?? [])]
    const next = shownIn(parts.findLast((part) => part.getBoundingClientRect().top < top + height / 3))
    if (next) setShown(next)
  }
  return (
    <Page
      title={t('signingSettings', 'Signing settings')}
      scrolls={false}
      path={<BackToList href="/ops/autosign/envelopes" label={t('backToList', 'Back to the envelopes')} />}
      actions={
        <>
          {!hasRoom && (
            <Button icon={Eye} onClick={() => setLooking(true)}>
              {t('preview', 'Preview')}
            </Button>
          )}
          <DropdownMenu
            align="end"
            trigger={
              isWide ? (
                <Button variant="ghost" icon={RotateCcw}>
                  {t('reset', 'Reset')}
                </Button>
              ) : (
                <IconButton icon={RotateCcw} label={t('reset', 'Reset')} />
              )
            }
            entries={[
              { label: t('resetPage', 'Signing page'), onSelect: () => void resetEnvelopeSettings('signing') },
              { label: t('resetMails', 'Emails'), onSelect: () => void resetEnvelopeSettings('emails') },
              { label: t('resetAll', 'All settings'), onSelect: () => void resetEnvelopeSettings('all') },
            ]}
          />
        </>
      }
    >
      <div className="flex min-h-0 flex-1">
        <div
          ref={place}
          onScroll={follow}
          onFocus={(event) => setShown((now) => shownIn(event.target) ?? now)}
          className="min-h-0 min-w-0 flex-1 overflow-y-auto px-4 pb-8 md:px-6"
        >
          <div className="mx-auto max-w-form">
            {isLoading ? (
              <Skeleton rows={12} />
            ) : (
              <>
                <PageLook form={form} />
                <MailWords form={form} kind="envelope" />
                <MailWords form={form} kind="reminder" />
                <DefaultAgreement />
                <SaveBar isChanged={isChanged} loading={isSaving} onSave={save} onDiscard={discard} />
              </>
            )}
          </div>
        </div>
        {hasRoom && (
          <aside aria-label={t('preview', 'Preview')} className="w-[46%] shrink-0 border-s bg-muted p-6">
            <SignersView shown={shown} draft={draft} />
          </aside>
        )}
      </div>
      {isLooking && !hasRoom && (
        <Sheet title={t('preview', 'Preview')} onClose={() => setLooking(false)}>
          <SignersView shown={shown} draft={draft} />
        </Sheet>
      )}
    </Page>
  )
}
