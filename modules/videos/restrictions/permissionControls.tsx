/*
 * Draws the switches, buttons and lists with which a template's permissions are set and shown. The
 * components keep no state: the current value comes in through props, and a click goes out through
 * a callback, so a control changes its look once the caller passes a new value. Editing a group
 * and reading a single clip share the same switch row; the editor feeds it stored flags, while the
 * read-only view feeds it the permission that results for that clip.
 */
import { Ban, Check, Lock, LockOpen, ShieldQuestion } from 'lucide-react'
import {
  clipGroups,
  effectivePermission,
  nameOfProperty,
  overridesOf,
  propertiesOf,
} from '~/packages/core/templates/rules/filmRules'
import type {
  ClipGroup,
  RestrictedProperty,
  RestrictionGroup,
  TriState,
  VideoTemplateRestrictions,
} from '~/packages/core/templates/rules/filmRules'
import type { VideoClip } from '~/modules/videos/model/film'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { text } from '~/packages/core/text'
import { classes } from '~/shared/ui/classes'
import { IconButton } from '~/shared/ui/IconButton'
import { Switch } from '~/shared/ui/Switch'

/**
 * The buttons appear in this order. Labels stay as key and English text until a component calls t,
 * because the language is known only while rendering. "as const" keeps each value a literal, so
 * that it can be handed to onChange as a TriState.
 */
const states = [
  {
    value: 'allowed',
    icon: Check,
    label: text('videos:templatePermissions.triState.allowed', 'Allowed'),
    look: 'bg-primary-soft *:text-primary-text',
  },
  {
    value: 'restricted',
    icon: ShieldQuestion,
    label: text('videos:templatePermissions.triState.restricted', 'Needs approval'),
    look: 'bg-amber-soft *:text-amber-text',
  },
  {
    value: 'disabled',
    icon: Ban,
    label: text('videos:templatePermissions.triState.disabled', 'Disabled'),
    look: 'bg-muted',
  },
] as const

/**
 * With disabled set, none of the three buttons can be pressed. Pressing the one that is already
 * active still calls onChange, with the same value.
 */
type TriProps = { label: string; value: TriState; disabled?: boolean; onChange: (value: TriState) => void }

/** Whether something may be done: at once, after a yes, or not at all. */
export function TriStateControl({ label, value, disabled, onChange }: TriProps) {
  const { t } = useTranslation('videos')
  return (
    <fieldset aria-label={label} className="flex min-h-8 items-center gap-1">
      <span className="min-w-0 flex-1 text-sm">{label}</span>
      {states.map((state) => (
        <span key={state.value} className={classes('rounded-sm', value === state.value && state.look)}>
          <IconButton
            size="sm"
            icon={state.icon}
            label={t(state.label.key, state.label.english)}
            aria-pressed={value === state.value}
            disabled={disabled}
            onClick={() => onChange(state.value)}
          />
        </span>
      ))}
    </fieldset>
  )
}

type RowProps = {
  id?: string
  label: string
  value: boolean
  isOverride?: boolean
  readOnly?: boolean
  onChange?: (value: boolean) => void
}

/**
 * A read-only row may leave out onChange, which is why the call is optional. An override shows
 * only as an addition to the label; the switch itself looks the same.
 */
export function PermissionSwitchRow({ id, label, value, isOverride, readOnly, onChange }: RowProps) {
  const { t } = useTranslation('videos')
  return (
    <div id={id}>
      <Switch
        label={isOverride ? `${label} ${t('restrictionLabels.override', '(override)')}` : label}
        value={value}
        disabled={readOnly}
        onChange={(next) => onChange?.(next)}
      />
    </div>
  )
}

type TypeProps = {
  group: RestrictionGroup
  prefix: string
  flags: Partial<Record<string, boolean>>
  onToggle: (property: RestrictedProperty, value: boolean) => void
}

/** What may be changed of all clips of a kind, or of the film as a whole. */
export function TypePermissionsEditor({ group, prefix, flags, onToggle }: TypeProps) {
  const { t } = useTranslation('videos')
  return propertiesOf[group].map((property) => {
    const { key, english } = nameOfProperty(group, property)
    // A flag that is missing counts as permitted. With flags {} the switch is on and the first
    // click reports false; a stored false stays false, since ?? replaces only null and undefined.
    const value = flags[property] ?? true
    return (
      <PermissionSwitchRow
        key={property}
        id={`${prefix}-${property}`}
        label={t(key, english)}
        value={value}
        onChange={() => onToggle(property, !value)}
      />
    )
  })
}

/**
 * The callback gets the value that was clicked, not a new list, so the caller has to add or remove
 * it. With an empty allowed list every switch is off, and an allowed value without an option does
 * not show.
 */
type ListProps = { options: { value: string; label: string }[]; allowed: string[]; onToggle: (value: string) => void }

/** Which of the values that an export offers may be chosen. */
export function ValueListToggles({ options, allowed, onToggle }: ListProps) {
  return (
    <div className="grid grid-cols-2 gap-x-4 gap-y-2">
      {options.map(({ value, label }) => (
        <Switch key={value} label={label} value={allowed.includes(value)} onChange={() => onToggle(value)} />
      ))}
    </div>
  )
}

type LockProps = { label: string; isLocked: boolean; onToggle: () => void }

export function PropertyLockToggle({ label, isLocked, onToggle }: LockProps) {
  const { t } = useTranslation('videos')
  // The icon and the text call the same onToggle. The text is taken out of the tab order so that
  // the keyboard stops once per property, at the icon, whose label says what a press will do.
  return (
    <div className="flex min-h-8 items-center gap-2">
      <span className={isLocked ? '*:text-red-text' : undefined}>
        <IconButton
          size="sm"
          icon={isLocked ? Lock : LockOpen}
          label={
            isLocked
              ? t('mockRestrictions.unlockProperty', 'Unlock property')
              : t('mockRestrictions.lockProperty', 'Lock property')
          }
          onClick={onToggle}
        />
      </span>
      <button type="button" tabIndex={-1} className="min-w-0 flex-1 text-start text-sm" onClick={onToggle}>
        {label}
      </button>
    </div>
  )
}

type ReadProps = { restrictions: VideoTemplateRestrictions; clips: VideoClip[] }

/**
 * Narrows a plain clip type to one that has a list of properties. A clip of another type gets an
 * empty list below: its summary still shows, without rows.
 */
const isGroup = (type: string): type is ClipGroup => clipGroups.some((group) => group === type)

/** What those who use the template may do with each clip. */
export function ClipPermissionsReadOnly({ restrictions, clips }: ReadProps) {
  const { t } = useTranslation('videos')
  return (
    <div className="divide-y">
      {clips.map((clip) => (
        <details key={clip.id}>
          <summary className="flex min-h-9 cursor-default items-center truncate text-sm">
            {clip.text || clip.name}
          </summary>
          <div className="grid gap-2 pb-3">
            {(isGroup(clip.type) ? propertiesOf[clip.type] : []).map((property) => {
              // The check above does not narrow clip.type inside this callback, hence the cast. It
              // holds because rows exist only for clips that passed isGroup.
              const { key, english } = nameOfProperty(clip.type as RestrictionGroup, property)
              // The switch shows the resulting permission, while the mark asks only whether the
              // clip has an entry of its own. An override of false is therefore marked just like
              // one of true.
              return (
                <PermissionSwitchRow
                  key={property}
                  id={`readonly-${clip.id}-${property}`}
                  label={t(key, english)}
                  value={effectivePermission(restrictions, clip, property)}
                  isOverride={overridesOf(restrictions, clip)[property] !== undefined}
                  readOnly
                />
              )
            })}
          </div>
        </details>
      ))}
    </div>
  )
}
