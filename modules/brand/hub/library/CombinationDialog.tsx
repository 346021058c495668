import { useState } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { useHubChanges } from '~/modules/brand/hub/useHubChanges'
import { useBrandSwatches } from '~/shared/brand/brandColors'
import { contrastOf } from '~/packages/core/brand/brandTheme'
import { classes } from '~/shared/ui/classes'
import { ColorPicker } from '~/shared/ui/ColorPicker'
import { Dialog } from '~/shared/ui/Dialog'
import { SegmentedRadioGroup } from '~/shared/ui/SegmentedRadioGroup'
import { Select } from '~/shared/ui/Select'
import { TagInput } from '~/shared/ui/TagInput'
import { TextField } from '~/shared/ui/TextField'
import { useLocaleFormat } from '~/shared/ui/useLocaleFormat'
import { CombinationCard } from './CombinationCard'
import { contrastLook, levelOf } from './contrast'

const grounds = { light: '#FFFFFF', dark: '#111111' }

/** Puts two or more colours of the brand together, and shows how well they are read on each other. */
export function CombinationDialog({ onClose }: { onClose: () => void }) {
  const { t } = useTranslation('brand')
  const { formatNumber } = useLocaleFormat()
  const { data = [] } = useBrandSwatches(useWorkspaceId())
  const swatches = data.filter(({ value }, at) => data.findIndex((one) => one.value === value) === at)
  const { create } = useHubChanges()
  const [id] = useState(() => crypto.randomUUID())
  const [name, setName] = useState('')
  const [tags, setTags] = useState<string[]>([])
  const [chosen, setChosen] = useState<string[]>([])
  const [roles, setRoles] = useState<Record<string, string>>({})
  const [mode, setMode] = useState<'light' | 'dark' | 'custom'>('light')
  const [customGround, setCustomGround] = useState('#ecdcc6')
  const bgHex = mode === 'custom' ? customGround : grounds[mode]
  const colors = chosen.map((hex) => ({
    hex: hex.toUpperCase(),
    name: swatches.find(({ value }) => value === hex)?.label ?? hex.toUpperCase(),
    role: roles[hex] ?? 'unassigned',
  }))
  const { ground } = contrastLook({ colors, bgHex })
  const scores = colors
    .filter(({ hex }) => hex !== ground)
    .map(({ hex }) => ({ color: hex, ratio: Number(contrastOf(hex, ground).toFixed(2)) }))
    .map((score) => ({ ...score, level: levelOf(score.ratio) }))
  const isReady = chosen.length >= 2 && name.trim() !== ''
  const saveColorCombination = () => {
    const look = { bg_mode: mode, background: bgHex, custom_bg: mode === 'custom' ? customGround : null }
    const data = { colors, tags, ...look, contrast_scores: scores }
    create.mutate({ id, name: name.trim(), asset_class: 'color_combination', tags, data }, { onSuccess: onClose })
  }
  const levels = {
    AAA: t('contrast.best', 'Reads very well'),
    AA: t('contrast.good', 'Reads well'),
    'AA large': t('contrast.large', 'Only for large text'),
    fail: t('contrast.none', 'Not for text'),
  }
  return (
    <Dialog
      title={t('colors.newCombination', 'New combination')}
      text={t('colors.combinationText', 'Choose two or more colors of your brand')}
      onClose={onClose}
      action={{
        label: t('colors.createCombination', 'Create combination'),
        loading: create.isPending,
        disabled: !isReady,
        onClick: saveColorCombination,
      }}
    >
      <div className="grid gap-5">
        <fieldset aria-label={t('sections.colors', 'Colors')} className="flex flex-wrap gap-2">
          {swatches.map(({ value, label }) => (
            <button
              key={value}
              type="button"
              title={label}
              aria-label={label}
              aria-pressed={chosen.includes(value)}
              onClick={() =>
                setChosen(chosen.includes(value) ? chosen.filter((hex) => hex !== value) : [...chosen, value])
              }
              style={{ background: value }}
              className={classes(
                'touch-target relative size-9 rounded-md ring-1 ring-foreground/15',
                chosen.includes(value) && 'ring-2 ring-primary ring-offset-2 ring-offset-popover',
              )}
            />
          ))}
        </fieldset>
        {chosen.length >= 2 && (
          <>
            <CombinationCard
              combination={{ name: name.trim() || t('colors.preview', 'Preview'), colors, bgHex, tags }}
            />
            <ul className="grid gap-2">
              {colors.map((color, index) => {
                const score = scores.find((one) => one.color === color.hex)
                return (
                  <li
                    key={color.hex}
                    className="grid grid-cols-[20px_minmax(0,1fr)_140px] items-center gap-2.5 text-sm"
                  >
                    <span style={{ background: color.hex }} className="size-5 rounded-full ring-1 ring-foreground/15" />
                    <span className="min-w-0">
                      <span className="block truncate font-medium">{color.name}</span>
                      <span className="tnum block text-xs text-muted-foreground">
                        {score
                          ? `${formatNumber(score.ratio, { minimumFractionDigits: 1, maximumFractionDigits: 1 })} : 1 · ${levels[score.level]}`
                          : t('contrast.ground', 'Background')}
                      </span>
                    </span>
                    <Select
                      hideLabel
                      size="sm"
                      label={t('colors.role', 'Role of {{name}}', { name: color.name })}
                      value={color.role}
                      onChange={(role) => setRoles({ ...roles, [chosen[index]!]: role })}
                      options={[
                        { value: 'unassigned', label: t('role.none', 'No role') },
                        { value: 'primary', label: t('role.primary', 'Main') },
                        { value: 'secondary', label: t('role.secondary', 'Second') },
                        { value: 'accent', label: t('role.accent', 'Accent') },
                        { value: 'background', label: t('role.background', 'Background') },
                        { value: 'text', label: t('role.text', 'Text') },
                      ]}
                    />
                  </li>
                )
              })}
            </ul>
            <SegmentedRadioGroup
              label={t('colors.ground', 'Background')}
              value={mode}
              onChange={setMode}
              options={[
                { value: 'light', label: t('colors.light', 'Light') },
                { value: 'dark', label: t('colors.dark', 'Dark') },
                { value: 'custom', label: t('colors.custom', 'Other') },
              ]}
            />
            {mode === 'custom' && (
              <ColorPicker label={t('color', 'Color')} value={customGround} onChange={setCustomGround} />
            )}
          </>
        )}
        <TextField label={t('name', 'Name')} required maxLength={200} value={name} onChange={setName} />
        <TagInput label={t('details.tags', 'Tags')} value={tags} onChange={setTags} />
      </div>
    </Dialog>
  )
}
