import { useMutation } from '@tanstack/react-query'
import { CircleCheck, Download } from 'lucide-react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import type { OpenedSignLink } from '~/packages/core/signing/openedSignLink'
import { blobOfDataUrl } from '~/packages/core/files/blobOfDataUrl'
import { saveBlobToDevice } from '~/shared/files/saveBlobToDevice'
import { CustomerFrame, mainOnGround } from '~/shared/sharing/CustomerFrame'
import { Button } from '~/shared/ui/Button'
import { classes } from '~/shared/ui/classes'
import { readOwnCopy } from './visitorCalls'

type Props = {
  opened: OpenedSignLink
  signer: { name: string; email: string }
  visit: string
  /** Signed just now, and not some time ago. */
  isNew: boolean
  /** Somebody else wants to sign on this device. */
  onOther: () => void
}

/** What follows a signature by a public link. */
export function SignedByLink({ opened, signer, visit, isNew, onOther }: Props) {
  const { t } = useTranslation('signing')
  const { document: title, workspace, color, completion } = opened
  const download = useMutation({
    mutationFn: async () => {
      const { pdfBase64, filename } = await readOwnCopy(visit)
      await saveBlobToDevice(blobOfDataUrl(`data:application/pdf;base64,${pdfBase64}`), filename)
    },
    meta: { failureTitle: t('signLinkSign.copyFailed', 'Your copy could not be loaded') },
  })
  return (
    <CustomerFrame {...{ title, workspace, color }} look={opened}>
      <main
        className={classes(
          'mx-auto grid w-full max-w-100 flex-1 content-center gap-8 px-4 py-12 text-center',
          mainOnGround,
        )}
      >
        <div>
          <span className="mx-auto flex size-14 items-center justify-center rounded-full bg-green-soft text-green-text">
            <CircleCheck size={28} aria-hidden />
          </span>
          <h1 className="heading mt-4 text-2xl wrap-anywhere">
            {isNew ? t('youSigned', 'You have signed') : t('signLinkSign.already', 'You have signed this already')}
          </h1>
          <p className="mt-1 text-base font-medium wrap-anywhere">{title}</p>
          <p className="mt-2 text-sm whitespace-pre-line text-muted-foreground">
            {(isNew && completion) ||
              t('signLinkSign.copySent', 'Your copy goes to {{email}}.', { email: signer.email })}
          </p>
        </div>
        <Button
          size="lg"
          variant="primary"
          icon={Download}
          loading={download.isPending}
          onClick={() => download.mutate()}
        >
          {t('signLinkSign.download', 'Download your copy')}
        </Button>
        <Button variant="ghost" onClick={onOther}>
          {t('signLinkSign.nextPerson', 'Somebody else signs')}
        </Button>
      </main>
    </CustomerFrame>
  )
}
