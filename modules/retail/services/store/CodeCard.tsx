import { Copy, ExternalLink, Printer } from 'lucide-react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { ScanCode } from '~/shared/sharing/ScanCode'
import { Button } from '~/shared/ui/Button'
import { IconButton } from '~/shared/ui/IconButton'
import { showToast } from '~/shared/ui/showToast'
import { printCodes } from './printCodes'

type Props = { title: string; text: string; address: string; venue: string }

/** An address for guests with its code: to open, copy or print. */
export function CodeCard({ title, text, address, venue }: Props) {
  const { t } = useTranslation('ordering')
  const copy = async () => {
    await navigator.clipboard.writeText(address)
    showToast({ title: t('codes.copied', 'Link copied') })
  }
  return (
    <article className="flex items-center gap-4 rounded-lg border bg-card p-4">
      <span className="size-20 shrink-0 rounded-sm bg-white p-1">
        <ScanCode address={address} label="" />
      </span>
      <div className="min-w-0 flex-1">
        <h2 className="font-semibold">{title}</h2>
        <p className="text-sm text-muted-foreground">{text}</p>
        <div className="mt-2 -ms-2 flex items-center gap-1">
          <IconButton
            icon={ExternalLink}
            label={t('codes.open', 'Open')}
            onClick={() => window.open(address, '_blank')}
          />
          <IconButton icon={Copy} label={t('codes.copy', 'Copy link')} onClick={() => void copy()} />
          <Button
            size="sm"
            variant="ghost"
            icon={Printer}
            loading={false}
            onClick={() => printCodes(venue, [{ title, text, address }])}
          >
            {t('codes.print', 'Print code')}
          </Button>
        </div>
      </div>
    </article>
  )
}
