import { useTranslation } from '~/packages/core/languages/useTranslation'
import {
  type LookAtom,
  lookAtoms,
  parsePermissionPreset,
  type PermissionPreset,
} from '~/packages/core/documents/permissionPreset'
import { Select } from '~/shared/ui/Select'
import { Switch } from '~/shared/ui/Switch'

type Props = { value: PermissionPreset; onChange: (value: PermissionPreset) => void }

/** How far documents that begin from a template are held to the look of the brand. */
export function LookRules({ value, onChange }: Props) {
  const { t } = useTranslation('editor')
  const names: Record<LookAtom, string> = {
    font: t('textTemplates.rules.font', 'Fonts can be changed'),
    size: t('textTemplates.rules.size', 'Text sizes can be changed'),
    color: t('textTemplates.rules.color', 'Colors can be changed'),
  }
  const helps: Record<PermissionPreset['preset'], string> = {
    unrestricted: t(
      'textTemplates.rules.freeHelp',
      'Documents look as the template does, and can be changed in any way',
    ),
    loose: t('textTemplates.rules.looseHelp', 'Documents begin with the fonts and colors of the brand'),
    tight: t('textTemplates.rules.tightHelp', 'Fonts, sizes and colors are those of the brand, and stay so'),
    custom: t('textTemplates.rules.customHelp', 'You choose what is fixed'),
  }
  return (
    <>
      <Select
        label={t('textTemplates.rules.label', 'Look of documents')}
        options={[
          { value: 'unrestricted', label: t('textTemplates.rules.free', 'Free') },
          { value: 'loose', label: t('textTemplates.rules.loose', 'Begin with the brand') },
          { value: 'tight', label: t('textTemplates.rules.tight', 'Locked to the brand') },
          { value: 'custom', label: t('textTemplates.rules.custom', 'Custom') },
        ]}
        value={value.preset}
        help={helps[value.preset]}
        onChange={(preset) => onChange(parsePermissionPreset({ preset, atoms: value.atoms }))}
      />
      {value.preset === 'custom' &&
        lookAtoms.map((atom) => (
          <Switch
            key={atom}
            label={names[atom]}
            value={value.atoms[atom] !== false}
            onChange={(isFree) => onChange({ ...value, atoms: { ...value.atoms, [atom]: isFree } })}
          />
        ))}
    </>
  )
}
