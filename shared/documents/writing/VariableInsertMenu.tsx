import { Braces, Check, ChevronDown } from 'lucide-react'
import { useState } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { Button } from '~/shared/ui/Button'
import { DropdownMenu } from '~/shared/ui/DropdownMenu'
import type { MenuEntry } from '~/shared/ui/menuEntries'
import { showToast } from '~/shared/ui/showToast'
import { variableGroups } from './variables'

type Props = { onInsert: (variable: string) => void; disabled?: boolean }

/** Offers what is filled in later, such as the name of the customer. */
export function VariableInsertMenu({ onInsert, disabled }: Props) {
  const { t } = useTranslation('papers')
  const [last, setLast] = useState<string>()
  const insert = (path: string) => {
    onInsert(`{{${path}}}`)
    setLast(path)
    setTimeout(() => setLast(undefined), 1500)
    showToast({ title: t('i18n.variableInserted', 'Variable inserted') })
  }
  return (
    <DropdownMenu
      align="start"
      trigger={
        <Button size="sm" icon={Braces} trailingIcon={ChevronDown} disabled={disabled}>
          {t('settings.variableInsertDropdown.insertVariable', 'Insert Variable')}
        </Button>
      }
      entries={variableGroups.flatMap(({ label, variables }, index): MenuEntry[] => [
        ...(index > 0 ? (['line'] as const) : []),
        { heading: t(label.key, label.english) },
        ...variables.map(([path, name]) => ({
          label: t(name.key, name.english),
          text: `{{${path}}}`,
          keywords: t(label.key, label.english),
          icon: path === last ? Check : undefined,
          onSelect: () => insert(path),
        })),
      ])}
    />
  )
}
