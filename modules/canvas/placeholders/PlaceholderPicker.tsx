import { ChevronDown, Plus, Trash2 } from 'lucide-react'
import { type ReactElement, type ReactNode, useState } from 'react'
import { useUserId } from '~/packages/core/identity/useUserId'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { type BrandPlaceholder, isFreeInput, kindOfField } from '~/shared/brand/placeholders'
import { writeTag } from '~/shared/editor/placeholders/writtenTags'
import { kindLooks } from '~/shared/merging/kindLooks'
import type { PlaceholderKind } from '~/shared/merging/placeholderKind'
import { ActionCardButton } from '~/shared/ui/ActionCardButton'
import { Button } from '~/shared/ui/Button'
import { CopyRowButton } from '~/shared/ui/CopyRowButton'
import { IconButton } from '~/shared/ui/IconButton'
import { Input } from '~/shared/ui/Input'
import { Popover } from '~/shared/ui/Popover'
import { Select } from '~/shared/ui/Select'

type Handlers = {
  placeholders: BrandPlaceholder[]
  onSelect: (placeholder: BrandPlaceholder) => void
  /** Makes a field of a name, and gives it back; nothing where that failed. */
  onCreate: (name: string, kind?: PlaceholderKind) => Promise<BrandPlaceholder | undefined>
  /** What a new field is filled with as a rule, where it can be anything but a text. */
  usualKind?: () => PlaceholderKind
  onDelete: (placeholder: BrandPlaceholder) => void
}

type ListProps = Handlers & {
  /** The tag that was copied last, where choosing copies. */ copied?: string
  isCopying?: boolean
  close: () => void
}

const newKinds = ['text', 'color', 'image', 'logo', 'qr', 'video'] as const

function PickerList({ placeholders, onSelect, onCreate, usualKind, onDelete, isCopying, copied, close }: ListProps) {
  const { t } = useTranslation('editor')
  const userId = useUserId()
  const [typed, setTyped] = useState('')
  const [kind, setKind] = useState(usualKind)
  const name = typed.trim()
  const found = placeholders.filter((one) => one.name.toLowerCase().includes(name.toLowerCase()))
  const isKnown = placeholders.some((one) => one.name.toLowerCase() === name.toLowerCase())
  const choose = (placeholder: BrandPlaceholder) => {
    onSelect(placeholder)
    if (!isCopying) close()
  }
  const create = async () => {
    const made = await onCreate(name, kind)
    if (!made) return
    choose(made)
    setTyped('')
  }
  return (
    <div className="grid w-72 max-w-full grid-cols-[minmax(0,1fr)] gap-2">
      <Input
        size="sm"
        autoFocus
        maxLength={100}
        aria-label={t('placeholdersPanel.searchOrCreate', 'Search, or name a new one')}
        placeholder={t('placeholdersPanel.searchOrCreate', 'Search, or name a new one')}
        value={typed}
        onChange={setTyped}
        onKeyDown={(event) => {
          if (event.key !== 'Enter' || !name) return
          event.preventDefault()
          const exact = placeholders.find((one) => one.name.toLowerCase() === name.toLowerCase())
          if (exact) choose(exact)
          else void create()
        }}
      />
      {name && !isKnown && (
        <>
          {kind && (
            <Select
              size="sm"
              label={t('placeholdersPanel.kind', 'Filled with')}
              value={kind}
              onChange={setKind}
              options={newKinds.map((one) => {
                const { icon, one: words } = kindLooks[one]
                return { value: one, icon, label: t(words.key, words.english) }
              })}
            />
          )}
          <Button size="sm" icon={Plus} loading={false} onClick={create}>
            {t('placeholdersPanel.create', 'Create "{{name}}"', { name })}
          </Button>
        </>
      )}
      <ul className="grid max-h-72 grid-cols-[minmax(0,1fr)] gap-1.5 overflow-y-auto">
        {found.map((placeholder) => {
          const { icon: Icon, one: label } = kindLooks[kindOfField(placeholder)]
          const tag = placeholder.variable_key ?? ''
          const isOwn = isFreeInput(placeholder) && placeholder.created_by === userId
          return (
            <li key={placeholder.id} className="flex items-center gap-1">
              <span className="min-w-0 flex-1">
                {isCopying ? (
                  <CopyRowButton title={writeTag(tag)} copied={copied === tag} onClick={() => choose(placeholder)} />
                ) : (
                  <ActionCardButton
                    title={placeholder.name}
                    subtitle={t(label.key, label.english)}
                    iconBadge={<Icon size={16} aria-hidden />}
                    onClick={() => choose(placeholder)}
                  />
                )}
              </span>
              {isOwn && !isCopying && (
                <IconButton
                  size="sm"
                  icon={Trash2}
                  label={t('placeholdersPanel.delete', 'Delete "{{name}}"', { name: placeholder.name })}
                  onClick={() => onDelete(placeholder)}
                />
              )}
            </li>
          )
        })}
      </ul>
      {found.length === 0 && !name && (
        <p className="text-sm text-muted-foreground">
          {t('placeholdersPanel.noFields', 'The workspace has no placeholders yet. Type a name to make the first one.')}
        </p>
      )}
    </div>
  )
}

/** Puts a placeholder of the workspace on the page, or one that is made at once of a name. */
export function AddPlaceholderButton({ label, ...handlers }: Handlers & { label?: string }) {
  const { t } = useTranslation('editor')
  return (
    <Popover
      label={t('smartPlaceholders.addPlaceholder', 'Add placeholder')}
      align="start"
      trigger={
        <button
          type="button"
          className="flex h-8 w-full items-center gap-2 rounded-md border border-input/70 bg-card px-2.5 text-sm font-medium shadow-xs hover:bg-muted"
        >
          <Plus size={16} aria-hidden />
          <span className="min-w-0 flex-1 truncate text-start">
            {label ?? t('smartPlaceholders.addPlaceholder', 'Add placeholder')}
          </span>
          <ChevronDown size={14} className="text-muted-foreground" aria-hidden />
        </button>
      }
    >
      {(close) => <PickerList {...handlers} close={close} />}
    </Popover>
  )
}

type TriggerProps = Handlers & { children: ReactNode; copied?: string; isCopying?: boolean; trigger?: ReactElement }

/** The same list behind words within a line. */
export function PlaceholderPickerTrigger({ children, trigger, ...handlers }: TriggerProps) {
  const { t } = useTranslation('editor')
  return (
    <Popover
      label={t('panels.placeholders', 'Placeholders')}
      align="start"
      trigger={
        trigger ?? (
          <button type="button" className="rounded-sm text-xs text-primary-text hover:underline">
            {children}
          </button>
        )
      }
    >
      {(close) => <PickerList {...handlers} close={close} />}
    </Popover>
  )
}
