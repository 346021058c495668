import { Suspense, useState } from 'react'
import { mailDocument } from '~/modules/newsletters/content/mailHtml'
import { plainTextOf } from '~/modules/newsletters/content/newsletter'
import { stripAdvancedEmailCss, stripStyleBlocksAndPositioning } from '~/modules/newsletters/content/simpleMail'
import { convertBlockToEmailTables } from '~/modules/newsletters/content/webToMail'
import { BlockPicture } from '~/shared/builder/blocks/BlockPicture'
import { useDraggedBlocks } from '~/shared/builder/blocks/useDraggedBlocks'
import { KeepBlockDialog } from '~/shared/builder/blocks/KeepBlockDialog'
import { usePageEditor } from '~/shared/builder/pageEditor'
import { usePageClipboard } from '~/shared/builder/parts/usePageClipboard'
import { lazyPart } from '~/packages/core/boot/lazyPart'
import { text } from '~/packages/core/text'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { PagePreviewFrame } from '~/shared/builder/PagePreviewFrame'
import { StageZoom } from '~/shared/builder/stage/StageZoom'
import { usePostalAddress } from '~/packages/core/marketing/usePostalAddress'
import { useObservable } from '~/shared/editor/observable'
import { Button } from '~/shared/ui/Button'
import { Skeleton } from '~/shared/ui/Skeleton'
import { useNewsletter } from './newsletterEditor'
import { SubjectBox } from './SubjectBox'

const BuilderStage = lazyPart(() => import('~/shared/builder/stage/BuilderStage').then((file) => file.BuilderStage))

/** How the mail is looked at: built, or as programs show it that know less. */
export type MailView = 'build' | 'simple' | 'text'

const widths = { desktop: 640, tablet: 640, mobile: 375 }
const beginnings = ['news', 'greeting', 'two-things']
const textChanged = text('newsletter:text.changed', 'Plain text changed')

function EmptyMail() {
  const { t } = useTranslation('newsletter')
  const { blocks, add } = usePageEditor()
  return (
    <div className="pointer-events-none absolute inset-0 z-sticky flex items-center justify-center p-6">
      <section className="pointer-events-auto grid max-w-lg gap-4 rounded-lg bg-card p-6 shadow-md">
        <h2 className="heading text-lg">{t('empty.title', 'How should this email begin?')}</h2>
        <ul className="grid grid-cols-3 gap-3">
          {blocks
            .filter(({ id }) => beginnings.includes(id))
            .map(({ id, name, marks, markup }) => (
              <li key={id}>
                <button
                  type="button"
                  onClick={() => add(markup())}
                  className="group grid w-full gap-1 text-start text-xs"
                >
                  <BlockPicture marks={marks} />
                  {t(name.key, name.english)}
                </button>
              </li>
            ))}
        </ul>
      </section>
    </div>
  )
}

/** What programs show that know no markup. It follows the mail until somebody writes it anew. */
function PlainText() {
  const { t } = useTranslation('newsletter')
  const { isReadOnly } = usePageEditor()
  const mail = useNewsletter()
  const { facts } = useObservable(mail.content)
  const [made] = useState(() => plainTextOf({ ...mail.read(), facts: { subject: '', previewText: '' } }))
  const set = (ownText: string | undefined) => {
    const now = mail.content.get()
    mail.change(textChanged, { ...now, facts: { ...now.facts, ownText } }, { goesOn: 'text' })
  }
  return (
    <div className="mx-auto flex min-h-0 w-full max-w-160 flex-1 flex-col gap-2">
      <textarea
        aria-label={t('text.label', 'Plain text')}
        readOnly={isReadOnly}
        value={facts.ownText ?? made}
        onChange={(event) => set(event.target.value)}
        className="min-h-0 flex-1 resize-none rounded-lg bg-card p-6 font-mono text-sm outline-none pointer-coarse:text-lg"
      />
      {facts.ownText !== undefined && !isReadOnly && (
        <div>
          <Button size="sm" onClick={() => set(undefined)}>
            {t('text.follow', 'Take it from the email again')}
          </Button>
        </div>
      )}
    </div>
  )
}

function SimpleMail() {
  const { i18n } = useTranslation('newsletter')
  const mail = useNewsletter()
  const postalAddress = usePostalAddress()
  const [html] = useState(() =>
    stripStyleBlocksAndPositioning(stripAdvancedEmailCss(mailDocument(mail.read(), i18n.language, postalAddress))),
  )
  return <PagePreviewFrame isReadable html={html} css="" className="mx-auto min-h-0 w-full max-w-160 flex-1 bg-white" />
}

/** The mail with what an inbox shows of it above. */
export function NewsletterStage({ shown }: { shown: MailView }) {
  const { pages, view, isReadOnly, add } = usePageEditor()
  const builder = useObservable(pages.builder)
  useObservable(pages.changes)
  const [isKeeping, setKeeping] = useState(false)
  useDraggedBlocks()
  usePageClipboard(isReadOnly ? undefined : builder, (content) =>
    add(convertBlockToEmailTables({ content, styles: '' })),
  )
  const isBuilding = shown === 'build' && !isReadOnly
  const isEmpty = isBuilding && builder?.getWrapper()?.components().length === 0
  return (
    <div className="flex min-w-0 flex-1 flex-col gap-3 bg-stage px-4 pt-4 md:pt-6">
      <SubjectBox />
      {/* The builder stays, so that nothing has to be loaded again. */}
      {!isReadOnly && (
        <div className={`relative min-h-0 flex-1 ${isBuilding ? 'flex' : 'hidden'}`}>
          <Suspense fallback={<Skeleton rows={8} />}>
            <BuilderStage isInline pages={pages} view={view} widths={widths} onKeep={() => setKeeping(true)} />
          </Suspense>
          {isEmpty && <EmptyMail />}
          <span className="absolute end-0 bottom-4 z-sticky max-md:hidden">
            <StageZoom pages={pages} view={view} />
          </span>
        </div>
      )}
      {shown === 'text' && <PlainText />}
      {(shown === 'simple' || (isReadOnly && shown === 'build')) && <SimpleMail />}
      {isKeeping && <KeepBlockDialog onClose={() => setKeeping(false)} />}
    </div>
  )
}
