import { X } from 'lucide-react'
import { useMemo } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { cleanMailHtml } from '~/shared/markup/cleanMarkup'
import { IconButton } from '~/shared/ui/IconButton'

/** The signature below the text of a mail. It is removed as a whole; writing never touches it. */
export function SignatureBlock({ html, onRemove }: { html: string; onRemove: () => void }) {
  const { t } = useTranslation('writing')
  const clean = useMemo(() => cleanMailHtml(html), [html])
  return (
    <section
      aria-label={t('composer.signature', 'Signature')}
      className="group/signature relative mt-4 text-sm wrap-break-word dark:rounded-md dark:bg-[white] dark:p-3 dark:text-[black]"
    >
      <div inert dangerouslySetInnerHTML={{ __html: clean }} />
      <span className="absolute end-0 top-0 rounded-md bg-card opacity-0 group-focus-within/signature:opacity-100 group-hover/signature:opacity-100 pointer-coarse:opacity-100">
        <IconButton size="xs" icon={X} label={t('composer.removeSignature', 'Remove signature')} onClick={onRemove} />
      </span>
    </section>
  )
}
