import { useQuery } from '@tanstack/react-query'
import { ImageOff } from 'lucide-react'
import { useMemo } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useBatchSignedUrls } from '~/packages/core/files/useBatchSignedUrls'
import { Button } from '~/shared/ui/Button'
import { QueryView } from '~/shared/ui/QueryView'
import { Skeleton } from '~/shared/ui/Skeleton'
import type { Message } from '~/modules/mail/services/conversation'
import { bodyQuery } from './mailData'
import { cleanMail, frameDocument, plainMailHtml } from './mailBody'
import { MailFrame } from '~/modules/mail/services/MailFrame'
import type { ShownPictures } from './useMailPictures'

type Props = { message: Message; shown: ShownPictures }

/** What a message says. Pictures of others wait until the person wants them: fetching them tells the sender. */
export function MessageBody({ message, shown }: Props) {
  const { t } = useTranslation('comms')
  const body = useQuery(bodyQuery(message.id))
  return (
    <QueryView
      query={body}
      size="panel"
      errorTitle={t('bodyFailed', 'The message could not be loaded')}
      skeleton={<Skeleton size="panel" rows={4} />}
    >
      {({ body_html, body_text }) => (
        <Body message={message} html={body_html || plainMailHtml(body_text ?? '')} shown={shown} />
      )}
    </QueryView>
  )
}

function Body({ message, html, shown }: Props & { html: string }) {
  const { t } = useTranslation('comms')
  const { areShown, show, showAlways } = shown
  const pictures = message.mail_attachments.filter(({ content_id }) => content_id !== null)
  const { urls } = useBatchSignedUrls(
    pictures.map(({ storage_path }) => storage_path),
    'mail_assets',
  )
  const names = pictures.map(({ content_id, storage_path }) => [content_id, urls[storage_path]])
  const own = JSON.stringify(Object.fromEntries(names.filter(([, url]) => url)))
  const quoteLabel = t('showQuote', 'Show quoted text')
  const { document, hasBlocked } = useMemo(() => {
    const clean = cleanMail(html, { areShown, own: JSON.parse(own) })
    return { document: frameDocument(clean.html, areShown, quoteLabel), hasBlocked: clean.hasBlocked }
  }, [html, areShown, own, quoteLabel])
  return (
    <>
      {hasBlocked && areShown !== true && (
        <div className="mb-3 flex flex-wrap items-center gap-x-2 gap-y-1 rounded-md bg-muted py-1.5 ps-3 pe-1.5 text-xs text-muted-foreground">
          <ImageOff size={14} aria-hidden />
          <span className="min-w-0 flex-[1_1_14rem]">
            {t('picturesHidden', 'Images are hidden, so that the sender does not learn that you read this.')}
          </span>
          <Button size="xs" variant="soft" onClick={show}>
            {t('showPictures', 'Show images')}
          </Button>
          {!message.is_outbound && (
            <Button size="xs" variant="ghost" onClick={showAlways}>
              {t('alwaysShow', 'Always from this sender')}
            </Button>
          )}
        </div>
      )}
      <MailFrame title={message.subject || t('message', 'Message')} document={document} />
    </>
  )
}
