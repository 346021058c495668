import type { ReactNode } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { MoreMenu } from '~/shared/ui/MoreMenu'
import { useSetupMenu } from './useSetupMenu'

type Props = { name: string; text?: ReactNode; onEdit: () => void; onDelete: () => void }

/** One rule or document in a list: a click opens it. */
export function SetupRow({ name, text, onEdit, onDelete }: Props) {
  const { t } = useTranslation('hrSetup')
  const menuOf = useSetupMenu()
  return (
    <li className="flex items-center gap-2 pe-2 hover:bg-hover">
      <button
        type="button"
        onClick={onEdit}
        className="ring-inset-focus min-w-0 flex-1 rounded-md py-3 ps-4 text-start text-sm"
      >
        <span className="block truncate font-medium">{name}</span>
        {text && <span className="mt-0.5 block text-xs text-muted-foreground">{text}</span>}
      </button>
      <MoreMenu label={t('more', 'More about {{name}}', { name })} entries={menuOf(name, { onEdit, onDelete })} />
    </li>
  )
}
