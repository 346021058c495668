import { useMutation } from '@tanstack/react-query'
import { FileText } from 'lucide-react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { DropdownMenu } from '~/shared/ui/DropdownMenu'
import { IconButton } from '~/shared/ui/IconButton'
import type { ComposerTemplates, TemplateWords } from './composedMail'

type Props = { templates: ComposerTemplates; onRead: (template: TemplateWords) => void }

/** The templates of the company, to begin a mail with. */
export function TemplateMenu({ templates: { names, read }, onRead }: Props) {
  const { t } = useTranslation('writing')
  const choose = useMutation({
    mutationFn: read,
    onSuccess: onRead,
    meta: { failureTitle: t('composer.templateFailed', 'The template could not be loaded') },
  })
  if (names.length === 0) return null
  const label = t('composer.template', 'Begin with a template')
  return (
    <DropdownMenu
      trigger={<IconButton size="sm" icon={FileText} label={label} loading={choose.isPending} />}
      entries={names.map(({ id, name, subject }) => ({
        label: name,
        text: subject || undefined,
        onSelect: () => choose.mutate(id),
      }))}
    />
  )
}
