import { useTranslation } from '~/packages/core/languages/useTranslation'
import { classes } from '~/shared/ui/classes'

type Props = { html?: string; className?: string; height?: number; background?: string }

/** A signature as a mail program shows it, in a frame where nothing runs. */
export function SignaturePreview({ html = '', className, height = 220, background = '#ffffff' }: Props) {
  const { t } = useTranslation('common')
  const style = `margin:0;padding:16px;background:${background};color:#1a1a1a;font:14px/1.5 Arial,sans-serif;overflow-wrap:anywhere`
  return (
    <iframe
      title={t('mailSignatures.signaturePreview', 'Signature preview')}
      sandbox="allow-same-origin"
      srcDoc={`<!doctype html><meta charset="utf-8"><body style="${style}">${html}</body>`}
      className={classes('block w-full border-0', className)}
      style={{ height }}
    />
  )
}
