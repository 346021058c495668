import { useQuery } from '@tanstack/react-query'
import { Film, ImageIcon, Lock, X } from 'lucide-react'
import type { ReactNode } from 'react'
import { isFile, type TemplateField } from '~/modules/brand/services/templateFields/templateField'
import { nextPart } from '~/packages/core/boot/promptPart'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { textProblem } from '~/packages/core/templates/rules/textRules'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { foldersQuery } from '~/shared/brand/assets/brandAssets'
import { useAssetPlace } from '~/shared/brand/assets/useBrandAssets'
import { useBrandSwatches } from '~/shared/brand/brandColors'
import { ColorSwatch } from '~/shared/brand/ColorSwatch'
import { MyColorsField } from '~/shared/brand/MyColorsField'
import { Button } from '~/shared/ui/Button'
import { ColorPicker } from '~/shared/ui/ColorPicker'
import { IconButton } from '~/shared/ui/IconButton'
import { Popover } from '~/shared/ui/Popover'
import { Select } from '~/shared/ui/Select'
import { Textarea } from '~/shared/ui/Textarea'
import { TextField } from '~/shared/ui/TextField'
import type { ChosenPicture } from './PictureChoice'
import { SavedTextPicker } from './SavedTextPicker'

const PictureChoice = nextPart(() => import('./PictureChoice').then((file) => file.PictureChoice))

export type FieldState = {
  field: TemplateField
  value: string
  /** It was typed, and not known or part of the template. */
  isOwn: boolean
  /** Of a picture: where it is shown from, and what is known of it. */
  src?: string
  picture?: ChosenPicture
  /** The next template knows it, too. */
  isKept: boolean
  /** What stands there in the template only names what belongs in its place. */
  isNeeded: boolean
  /** Creating was pressed before it was filled in. */
  isMissed: boolean
  /** Who made the template. */
  author?: string
}

type Props = FieldState & {
  onChange: (value: string | undefined, picture?: ChosenPicture) => void
  onFocus: () => void
}

/** Words that only name what belongs there are no answer that somebody would have to take out first. */
const isUnsaid = ({ field, value, isOwn, isNeeded }: FieldState) => isNeeded && !isOwn && value === field.defaultValue

/** What is asked for, with how much room is left there or in how many templates it stands. */
export function FillField(props: Props) {
  const { t } = useTranslation('templates')
  const { field, value, onFocus } = props
  const { templateCount = 1, permissions, type } = field
  const most = type === 'text' ? permissions?.maxLength : undefined
  const length = isUnsaid(props) ? 0 : value.length
  const notes = [
    most !== undefined && t('fill.left', '{{count}} left', { count: Math.max(0, most - length) }),
    most === undefined && templateCount > 1 && t('fill.usedIn', 'used in {{count}}', { count: templateCount }),
  ].filter(Boolean)
  return (
    <div className="relative" onFocus={onFocus}>
      {notes.length > 0 && (
        <span className="tnum absolute end-0 top-0.5 text-xs text-muted-foreground">{notes.join(' · ')}</span>
      )}
      {permissions?.editable === false ? <LockedField {...props} /> : <OpenField {...props} />}
    </div>
  )
}

const useBrandColorNames = (): { [key: string]: string | undefined } => {
  const { t } = useTranslation('templates')
  return {
    brand_primary_color: t('fill.mainColor', 'Main color'),
    brand_accent_color: t('fill.secondColor', 'Second color'),
  }
}
/** Within a form of several templates a key begins with that of its template. */
const useLabel = ({ key, label }: TemplateField) => useBrandColorNames()[key.slice(key.indexOf(' ') + 1)] ?? label

function LockedField({ field, value, author, src }: Props) {
  const { t } = useTranslation('templates')
  const label = useLabel(field)
  const why = author
    ? t('fill.lockedBy', 'Locked by {{name}}', { name: author })
    : t('fill.locked', 'The template keeps it as it is')
  if (isFile(field))
    return (
      <Labelled label={label} help={why}>
        <PictureThumb src={src} isFilm={field.type === 'video'} />
        <Lock size={14} aria-hidden className="text-muted-foreground" />
      </Labelled>
    )
  return (
    <TextField
      label={label}
      help={why}
      value={value}
      onChange={() => undefined}
      disabled
      suffix={<Lock size={14} aria-hidden />}
    />
  )
}

function OpenField(props: Props) {
  const { t } = useTranslation('templates')
  const { field, value, isKept, isNeeded, isMissed, onChange } = props
  const { type, options, words, validation, permissions, _assetBinding: binding, defaultValue } = field
  const label = useLabel(field)
  const help = useKeptNote(isKept)
  if (isFile(field)) return <PictureField {...props} />
  if (type === 'color') return <ColorField {...props} />
  const refused = value && words ? textProblem(value, words) : undefined
  const missed = isMissed ? t('fill.missed', 'Not filled in yet') : undefined
  const problem = refused ? t(refused.key, refused.english, refused.values) : missed
  const shared = { label, required: isNeeded, problem, value, onChange }
  if (options) return <Select {...shared} options={options} />
  const isLong =
    (permissions?.maxLength ?? 0) > 120 || (typeof defaultValue === 'string' && /\n|.{70}/.test(defaultValue))
  const text = {
    ...shared,
    ...(isUnsaid(props) && { value: '', placeholder: value }),
    help,
    maxLength: permissions?.maxLength ?? validation?.maxLength,
  }
  return (
    <div className="grid gap-1.5">
      {isLong ? <Textarea {...text} rows={2} /> : <TextField {...text} />}
      {binding && <SavedTextPicker binding={binding} value={value} onPick={onChange} />}
    </div>
  )
}

function useKeptNote(isKept: boolean): string | undefined {
  const { t } = useTranslation('templates')
  return isKept ? t('fill.kept', 'Kept in your profile for the next template') : undefined
}

type LabelledProps = { label: string; required?: boolean; help?: string; problem?: string; children: ReactNode }

/** A label over something that is no single control. */
const Labelled = ({ label, required, help, problem, children }: LabelledProps) => (
  <fieldset className="grid min-w-0 gap-1.5">
    <legend className="mb-1.5 text-sm font-medium">
      {label}
      {required && (
        <span aria-hidden className="text-red-text">
          {' *'}
        </span>
      )}
    </legend>
    <div className="flex min-w-0 items-center gap-3">{children}</div>
    {(problem ?? help) && (
      <p role={problem && 'alert'} className={problem ? 'text-xs text-red-text' : 'text-xs text-muted-foreground'}>
        {problem ?? help}
      </p>
    )}
  </fieldset>
)

function ColorField({ field, value, isKept, onChange }: Props) {
  const label = useLabel(field)
  const { t } = useTranslation('templates')
  const help = useKeptNote(isKept)
  const { data: swatches = [] } = useBrandSwatches(useWorkspaceId())
  const { options } = field
  if (!options)
    return (
      <div className="flex items-end gap-2">
        <ColorPicker
          {...{ label, help, swatches, value, onChange }}
          none={field.defaultValue === null ? t('fill.noColor', 'No color') : undefined}
        />
        <MyColorsField label={label} value={value} onChange={onChange} />
      </div>
    )
  return (
    <Labelled label={label} help={help}>
      <span className="flex flex-wrap gap-3 p-1">
        {options.map((option) => (
          <ColorSwatch
            key={`${option.label} ${option.value}`}
            color={option.value}
            name={option.label}
            isChosen={option.value.toLowerCase() === value.toLowerCase()}
            onChoose={() => onChange(option.value)}
          />
        ))}
      </span>
      <MyColorsField label={label} value={value} onChange={onChange} />
    </Labelled>
  )
}

const Empty = ({ isFilm }: { isFilm?: boolean }) => {
  const Icon = isFilm ? Film : ImageIcon
  return <Icon size={18} aria-hidden className="text-subtle-foreground" />
}

const PictureThumb = ({ src, isFilm }: { src?: string; isFilm?: boolean }) => (
  <span className="flex size-12 shrink-0 items-center justify-center overflow-hidden rounded-md bg-muted">
    {src && isFilm ? (
      <video src={src} muted preload="metadata" className="size-full object-cover" />
    ) : src ? (
      <img src={src} alt="" className="size-full object-cover" />
    ) : (
      <Empty isFilm={isFilm} />
    )}
  </span>
)

/** The folders of the brand from which a picture may come, by name. */
function useAllowedFolders({ permissions }: TemplateField): string | undefined {
  const { t, i18n } = useTranslation('templates')
  const ids = permissions?.allowedFolderIds
  const { data = [] } = useQuery({ ...foldersQuery('brand', useAssetPlace()), enabled: ids !== undefined })
  const names = data.flatMap(({ id, name }) => (ids?.includes(id) ? name : []))
  if (names.length === 0) return undefined
  const folders = new Intl.ListFormat(i18n.language, { type: 'disjunction' }).format(names)
  return t('fill.fromFolders', 'From {{folders}}', { folders })
}

function PictureField({ field, src, picture, isOwn, isNeeded, isMissed, isKept, onChange }: Props) {
  const { t } = useTranslation('templates')
  const label = useLabel(field)
  const isFilm = field.type === 'video'
  const folders = useAllowedFolders(field)
  const from = folders ?? (picture?.from && t('fill.fromFolders', 'From {{folders}}', { folders: picture.from }))
  return (
    <Labelled
      label={label}
      required={isNeeded}
      help={useKeptNote(isKept)}
      problem={
        isMissed
          ? isFilm
            ? t('fill.missedFilm', 'No video chosen yet')
            : t('fill.missedPicture', 'No image chosen yet')
          : undefined
      }
    >
      <PictureThumb src={src} isFilm={isFilm} />
      <span className="min-w-0 flex-1 text-sm">
        <span className="block truncate">{picture?.name}</span>
        {from && <span className="block truncate text-xs text-muted-foreground">{from}</span>}
      </span>
      {isOwn && (
        <IconButton
          size="sm"
          icon={X}
          label={
            isFilm
              ? t('fill.takeOutFilm', 'Remove the video {{name}}', { name: label })
              : t('fill.takeOut', 'Remove the image {{name}}', { name: label })
          }
          onClick={() => onChange(undefined)}
        />
      )}
      <Popover
        label={label}
        align="end"
        trigger={<Button size="sm">{src ? t('fill.replace', 'Replace') : t('fill.choose', 'Choose')}</Button>}
      >
        {(close) => (
          <div className="min-h-40 w-80 max-w-full">
            <PictureChoice
              isFilm={isFilm}
              permissions={field.permissions}
              onPick={(value, chosen) => {
                onChange(value, chosen)
                close()
              }}
            />
          </div>
        )}
      </Popover>
    </Labelled>
  )
}
