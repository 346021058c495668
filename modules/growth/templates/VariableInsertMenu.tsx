import { Braces, Check } from 'lucide-react'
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
  const { t } = useTranslation('proposals')
  const [last, setLast] = useState<string>()
  const insert = (variable: string) => {
    onInsert(variable)
    setLast(variable)
    setTimeout(() => setLast(undefined), 1500)
    showToast({ title: t('variableInserted', 'Variable inserted') })
  }
  return (
    <DropdownMenu
      align="start"
      trigger={
        <Button size="sm" icon={Braces} disabled={disabled}>
          {t('insertVariable', 'Insert Variable')}
        </Button>
      }
      entries={variableGroups.flatMap(({ label, variables }, index): MenuEntry[] => [
        ...(index > 0 ? (['line'] as const) : []),
        { heading: t(label.key, label.english) },
        ...variables.map((variable) => ({
          label: variable,
          icon: variable === last ? Check : undefined,
          onSelect: () => insert(variable),
        })),
      ])}
    />
  )
}
