import { FileText } from 'lucide-react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { DropdownMenu } from '~/shared/ui/DropdownMenu'
import { IconButton } from '~/shared/ui/IconButton'
import type { MailTemplateChoice } from './composedMail'

type Props = { templates: MailTemplateChoice[]; onChoose: (template: MailTemplateChoice) => void }

/** The templates of the company, to begin a mail with. */
export function TemplateMenu({ templates, onChoose }: Props) {
  const { t } = useTranslation('writing')
  return (
    <DropdownMenu
      trigger={<IconButton size="sm" icon={FileText} label={t('composer.template', 'Begin with a template')} />}
      entries={templates.map((template) => ({
        label: template.name,
        text: template.subject || undefined,
        onSelect: () => onChoose(template),
      }))}
    />
  )
}
