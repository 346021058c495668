import { ArrowDown, CircleX, Ellipsis, FileText } from 'lucide-react'
import { lazy, Suspense, useEffect, useState, type ReactNode } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import type { OpenedSigning, SigningField, SigningLook } from '~/packages/core/signing/openedSigning'
import { CustomerFrame, sheetOnGround } from '~/shared/sharing/CustomerFrame'
import { Button } from '~/shared/ui/Button'
import { classes } from '~/shared/ui/classes'
import { DropdownMenu } from '~/shared/ui/DropdownMenu'
import { IconButton } from '~/shared/ui/IconButton'
import { Progress } from '~/shared/ui/Progress'
import { FieldOnPage, FilledField } from './FieldOnPage'
import type { DeviceCheck } from './SignatureChoice'
import { isMissing } from './signingFields'
import { useSigning, type SigningOptions } from './useSigning'

const loadSheet = () => import('./FieldSheet').then((file) => ({ default: file.FieldSheet }))
const FieldSheet = lazy(loadSheet)
const AttachmentSheet = lazy(() => import('./AttachmentSheet').then((file) => ({ default: file.AttachmentSheet })))
const DeclineDialog = lazy(() => import('./DeclineDialog').then((file) => ({ default: file.DeclineDialog })))

export type SigningPageProps = SigningOptions &
  SigningLook &
  Pick<OpenedSigning, 'document' | 'file' | 'pages' | 'others'> & {
    /** Stores a file that is attached, and answers its key. */
    onAttach?: (file: File) => Promise<string>
    /** Missing where the device of the person proves nothing. */
    deviceCheck?: DeviceCheck
    /** Shown to whoever chooses its look. */
    isSample?: boolean
  }

/** Where a person reads a document, fills in their fields and signs, or declines. It knows only fields and what to do with them. */
export function SigningExperience(props: SigningPageProps) {
  const {
    document: title,
    workspace,
    color,
    welcome,
    legal,
    file,
    pages,
    navigationOrder,
    onDecline,
    others = [],
  } = props
  const { t } = useTranslation('signing')
  const signing = useSigning(props)
  const [opened, setOpened] = useState<string>()
  /** The second tap on "Place signature" must not fall on "Finish", which stands below it. */
  const [isResting, setResting] = useState(false)
  const [isDeclining, setDeclining] = useState(false)
  const { fields, current } = signing
  useEffect(() => {
    // While people read, what they fill in comes.
    const timer = setTimeout(() => void loadSheet().catch(() => undefined), 1000)
    return () => clearTimeout(timer)
  }, [])
  const openedField = fields.find(({ id }) => id === opened)
  const missing = fields.filter(isMissing).length
  const done = fields.filter(({ value }) => value.trim()).length
  const sheet = openedField && {
    field: openedField,
    count: t('fieldOf', '{{place}} of {{all}}', { place: signing.place + 1, all: navigationOrder.length }),
    signing,
    onClose: () => {
      setOpened(undefined)
      setResting(true)
      setTimeout(() => setResting(false), 500)
    },
  }

  const open = (field: SigningField) => {
    signing.goTo(field.id)
    const known = field.value ? undefined : signing.signatureLike(field)
    // A mailbox that has answered stands for itself.
    if (props.visit && field.type === 'email') signing.fillAndGoOn(field.id, props.signer.email)
    else if (field.type === 'checkbox') signing.fillAndGoOn(field.id, field.value ? '' : 'true')
    else if (known) signing.fillAndGoOn(field.id, known)
    else setOpened(field.id)
  }
  const goOn = () => {
    // Whoever scrolls away is led back to the field that waits before the one after it.
    if (current && isMissing(current)) open(current)
    else signing.goOn()
  }

  return (
    <CustomerFrame
      {...{ title, workspace, color }}
      look={props}
      isSample={props.isSample}
      actions={<SigningMenu file={file} onDecline={onDecline && (() => setDeclining(true))} />}
    >
      <main className="min-w-0 flex-1 overflow-x-auto py-4 sm:px-4 sm:py-8">
        <div
          className={classes(
            'mx-auto max-w-[840px] px-4 pb-4 sm:px-0 in-data-ground:mb-4 in-data-ground:p-4! max-sm:in-data-ground:mx-4',
            sheetOnGround,
          )}
        >
          <h1 className="heading text-2xl wrap-anywhere">{title}</h1>
          {welcome && <p className="mt-1 text-sm whitespace-pre-line text-muted-foreground">{welcome}</p>}
        </div>
        <Pages pages={pages} zoomTo={openedField}>
          {(page) => (
            <>
              {others.map(
                (field) => field.page === page && <FilledField key={field.id} field={field} page={pages[page]!} />,
              )}
              {fields.map(
                (field) =>
                  field.page === page && (
                    <FieldOnPage
                      key={field.id}
                      field={field}
                      page={pages[page]!}
                      isCurrent={field === current}
                      asked={signing.asked}
                      isOpen={field === openedField}
                      onOpen={() => open(field)}
                    />
                  ),
              )}
            </>
          )}
        </Pages>
      </main>
      <footer
        data-save-bar="tall"
        className="sticky bottom-0 z-sticky border-t bg-card px-4 pt-2.5 pb-[max(0.75rem,var(--safe-area-inset-bottom))]"
      >
        <div className="mx-auto grid max-w-[840px] gap-2.5">
          <p className="max-h-16 overflow-y-auto text-xs text-muted-foreground">
            {legal ||
              t(
                'legal',
                'With “Finish” you sign this document electronically. It binds you like a signature on paper.',
              )}
          </p>
          <div className={classes('flex items-center gap-3', isResting && 'pointer-events-none')}>
            <div className="w-20 shrink-0 sm:w-32">
              <p aria-live="polite" className="tnum mb-1 text-xs font-medium">
                {t('doneOf', '{{done}} of {{all}}', { done, all: fields.length })}
              </p>
              <Progress label={t('progress', 'Fields filled in')} value={fields.length ? done / fields.length : 1} />
            </div>
            <span className="flex-1" />
            {missing > 0 && (
              <Button size="lg" icon={ArrowDown} onClick={goOn}>
                {t('next', 'Next')}
              </Button>
            )}
            <Button size="lg" variant="primary" loading={signing.isFinishing} onClick={signing.finish}>
              {t('finish', 'Finish')}
            </Button>
          </div>
        </div>
      </footer>
      <Suspense>
        {sheet &&
          (sheet.field.type === 'attachment' ? (
            <AttachmentSheet key={sheet.field.id} {...sheet} onAttach={props.onAttach} />
          ) : (
            <FieldSheet
              key={sheet.field.id}
              {...sheet}
              page={pages[sheet.field.page]!}
              signerName={props.signer.name}
              deviceCheck={props.deviceCheck}
            />
          ))}
        {isDeclining && <DeclineDialog decline={signing.decline} onClose={() => setDeclining(false)} />}
      </Suspense>
    </CustomerFrame>
  )
}

type PagesProps = Pick<OpenedSigning, 'pages'> & { zoomTo?: SigningField; children: (page: number) => ReactNode }

/** The pages as pictures, which come as they are scrolled to. On a phone the field that is being filled in is shown large. */
function Pages({ pages, zoomTo, children }: PagesProps) {
  const { t } = useTranslation('signing')
  const zoom = zoomTo ? Math.min(2.2, Math.max(1, 0.8 / zoomTo.width)) : 1
  return (
    <div style={{ width: `${zoom * 100}%` }} className="mx-auto grid gap-4 sm:w-full! sm:max-w-[840px] sm:gap-6">
      {pages.map(({ address, width, height }, index) => (
        <div
          key={address}
          style={{ aspectRatio: `${width} / ${height}` }}
          className="@container relative bg-[white] shadow-md"
        >
          <img
            src={address}
            loading={index === 0 ? 'eager' : 'lazy'}
            alt={t('page', 'Page {{page}}', { page: index + 1 })}
            className="absolute inset-0 size-full"
          />
          {children(index)}
        </div>
      ))}
    </div>
  )
}

type MenuProps = { file: string | null; onDecline: (() => void) | undefined }

function SigningMenu({ file, onDecline }: MenuProps) {
  const { t } = useTranslation('signing')
  return (
    <DropdownMenu
      align="end"
      trigger={<IconButton icon={Ellipsis} label={t('common:more', 'More')} />}
      entries={[
        file !== null && {
          label: t('openFile', 'Open as a PDF'),
          icon: FileText,
          onSelect: () => void window.open(file, '_blank', 'noopener'),
        },
        onDecline && { label: t('decline', 'Decline'), icon: CircleX, danger: true, onSelect: onDecline },
      ]}
    />
  )
}
