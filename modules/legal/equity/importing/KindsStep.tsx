import { X } from 'lucide-react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { Button } from '~/shared/ui/Button'
import { IconButton } from '~/shared/ui/IconButton'
import { Select } from '~/shared/ui/Select'
import type { OpenedFile } from './checkedImport'
import { fileKinds, type FileKind } from './fileKinds'

type Props = {
  files: OpenedFile[]
  onChange: (files: OpenedFile[]) => void
  onMore: () => void
  onCheck: () => void
}

const kinds = Object.keys(fileKinds) as FileKind[]

/** What each file seems to be, which can be put right. */
export function KindsStep({ files, onChange, onMore, onCheck }: Props) {
  const { t } = useTranslation('equity')
  return (
    <div className="grid max-w-form gap-6">
      <ul className="divide-y border-y">
        {files.map(({ id, name, kind, rows }) => (
          <li key={id} className="flex flex-wrap items-center gap-x-4 gap-y-2 py-3">
            <span className="min-w-40 flex-1">
              <span className="block truncate text-sm font-medium">{name}</span>
              <span className="text-xs text-muted-foreground">
                {t('move.rows', {
                  defaultValue_one: '{{count}} row',
                  defaultValue_other: '{{count}} rows',
                  count: rows.length,
                })}
              </span>
            </span>
            <span className="w-72 max-w-full">
              <Select
                label={t('move.kindOf', 'What {{name}} is', { name })}
                hideLabel
                options={kinds.map((value) => ({ value, label: t(fileKinds[value].key, fileKinds[value].english) }))}
                value={kind}
                onChange={(next) => onChange(files.map((file) => (file.id === id ? { ...file, kind: next } : file)))}
              />
            </span>
            <IconButton
              icon={X}
              label={t('move.remove', 'Remove {{name}}', { name })}
              onClick={() => onChange(files.filter((file) => file.id !== id))}
            />
          </li>
        ))}
      </ul>
      <div className="flex gap-2">
        <Button onClick={onMore}>{t('move.more', 'Add files')}</Button>
        <Button variant="primary" disabled={files.every(({ kind }) => kind === 'unknown')} onClick={onCheck}>
          {t('move.toCheck', 'Check them')}
        </Button>
      </div>
    </div>
  )
}
