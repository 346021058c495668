import { exportFormats, exportQualities } from '~/modules/videos/export/exportChoice'
import { qualityNames } from '~/modules/videos/export/qualityNames'
import { clipsOf, inTimeOrder, type VideoClip } from '~/modules/videos/model/film'
import {
  allowedOf,
  type ClipGroup,
  clipGroups,
  effectivePermission,
  hasTemplateRestrictions,
  type ListName,
  nameOfProperty,
  noRestrictions,
  offered,
  propertiesOf,
  type RestrictedProperty,
  type RestrictionGroup,
  setAllPermissions,
  usages,
  type VideoTemplateRestrictions,
  withAllNamed,
} from '~/packages/core/templates/rules/filmRules'
import { useChosenClip, useFilmEditor } from '~/modules/videos/screen/filmEditor'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { text } from '~/packages/core/text'
import { useObservable } from '~/shared/editor/observable'
import { Accordion } from '~/shared/ui/Accordion'
import { Button } from '~/shared/ui/Button'
import { Switch } from '~/shared/ui/Switch'
import {
  ClipPermissionsReadOnly,
  PropertyLockToggle,
  TriStateControl,
  TypePermissionsEditor,
  ValueListToggles,
} from './permissionControls'

const groupNames: Record<RestrictionGroup, ReturnType<typeof text>> = {
  project: text('videos:restrictions.project', 'The video as a whole'),
  video: text('videos:media.films', 'Videos'),
  image: text('videos:media.pictures', 'Images'),
  audio: text('videos:media.sound', 'Sound'),
  text: text('videos:track.text', 'Text'),
  shape: text('videos:restrictions.shapes', 'Shapes'),
}

const usageNames = {
  download: text('videos:restrictions.download', 'Download'),
  share: text('videos:restrictions.share', 'Share'),
  distribute: text('videos:restrictions.distribute', 'Post on other platforms'),
  duplicate: text('videos:restrictions.duplicate', 'Make copies'),
}

const isGroup = (type: string): type is ClipGroup => clipGroups.some((group) => group === type)

/** Of the chosen clip alone. A lock, open or closed, wins over what holds for all of its kind. */
function ClipLocks({ clip, rules, onChange }: { clip: VideoClip; rules: VideoTemplateRestrictions; onChange: Change }) {
  const { t } = useTranslation('videos')
  if (!isGroup(clip.type)) return null
  const toggle = (property: RestrictedProperty) => {
    const known = rules.clipOverrides.find(({ clipId }) => clipId === clip.id)
    const overrides = { ...known?.overrides, [property]: !effectivePermission(rules, clip, property) }
    const others = rules.clipOverrides.filter((one) => one !== known)
    onChange({ ...rules, clipOverrides: [...others, { clipId: clip.id, overrides }] })
  }
  return (
    <section className="grid gap-1 border-t py-4">
      <h3 className="truncate text-sm font-semibold">{clip.text || clip.name}</h3>
      {propertiesOf[clip.type].map((property) => {
        const { key, english } = nameOfProperty(clip.type as RestrictionGroup, property)
        return (
          <PropertyLockToggle
            key={property}
            label={t(key, english)}
            isLocked={!effectivePermission(rules, clip, property)}
            onToggle={() => toggle(property)}
          />
        )
      })}
    </section>
  )
}

type Change = (rules: VideoTemplateRestrictions) => void

function ExportLists({ rules, onChange }: { rules: VideoTemplateRestrictions; onChange: Change }) {
  const { t } = useTranslation('videos')
  const named = (values: readonly string[], nameOf: (value: string) => string = (value) => value) =>
    values.map((value) => ({ value, label: nameOf(value) }))
  const lists: { name: ListName; title: string; options: { value: string; label: string }[] }[] = [
    {
      name: 'allowedExportFormats',
      title: t('restrictions.formats', 'Formats'),
      options: named(exportFormats, (value) => value.toUpperCase()),
    },
    {
      name: 'allowedAspectRatios',
      title: t('restrictions.proportions', 'Proportions'),
      options: named(offered.allowedAspectRatios),
    },
    {
      name: 'allowedQualities',
      title: t('restrictions.qualities', 'Qualities'),
      options: exportQualities.map((value) => ({
        value,
        label: t(qualityNames[value].key, qualityNames[value].english),
      })),
    },
  ]
  const toggle = (list: ListName, value: string) => {
    const allowed = allowedOf(rules, list)
    const next = allowed.includes(value) ? allowed.filter((one) => one !== value) : [...allowed, value]
    // Without any there would be nothing left to export: that is what "Download" is for.
    if (next.length === 0) return
    const usage = { ...rules.defaults.usage, [list]: next.length < offered[list].length ? next : undefined }
    onChange({ ...rules, defaults: { ...rules.defaults, usage } })
  }
  return lists.map(({ name, title, options }) => (
    <section key={name} className="grid gap-2">
      <h4 className="text-xs font-medium text-muted-foreground">{title}</h4>
      <ValueListToggles options={options} allowed={allowedOf(rules, name)} onToggle={(value) => toggle(name, value)} />
    </section>
  ))
}

/** What those may change who begin a film from this template. */
export function RestrictionsPanel() {
  const { t } = useTranslation('videos')
  const { content, held, run } = useFilmEditor()
  const film = useObservable(content)
  const preview = useObservable(held)
  const clip = useChosenClip()
  const rules = film.restrictions ?? noRestrictions
  const change: Change = (next) => {
    const label = text('videos:step.restrictions', 'What others may change')
    run({
      label,
      film: { restrictions: hasTemplateRestrictions(next) || next.clipOverrides.length > 0 ? next : undefined },
    })
  }
  const setAll = (allowed: boolean) => {
    change(setAllPermissions(withAllNamed(rules), allowed))
  }
  const setFlag = (group: RestrictionGroup, property: RestrictedProperty, value: boolean) => {
    const flags = { ...rules.defaults[group], [property]: value }
    change({ ...rules, defaults: { ...rules.defaults, [group]: flags } })
  }
  const { usage } = rules.defaults
  const groups = ['project' as const, ...clipGroups]
  return (
    <div className="min-h-0 flex-1 overflow-y-auto px-4 pb-4">
      <p className="pb-3 text-xs text-muted-foreground">
        {t('restrictions.about', 'What people may change in videos that they begin from this template.')}
      </p>
      <div className="border-y py-3">
        <Switch
          label={t('restrictions.preview', 'See it as they would')}
          value={preview !== undefined}
          onChange={(isOn) => held.set(isOn ? rules : undefined)}
        />
      </div>
      {preview ? (
        <ClipPermissionsReadOnly restrictions={rules} clips={inTimeOrder(clipsOf(film))} />
      ) : (
        <>
          <div className="grid grid-cols-2 gap-2 py-4">
            <Button onClick={() => setAll(true)}>{t('restrictions.allowAll', 'Allow everything')}</Button>
            <Button onClick={() => setAll(false)}>{t('restrictions.forbidAll', 'Forbid everything')}</Button>
          </div>
          {clip && <ClipLocks clip={clip} rules={rules} onChange={change} />}
          <section className="grid gap-1 border-t py-4">
            <h3 className="text-sm font-semibold">{t('restrictions.uses', 'The finished video')}</h3>
            {usages.map((name) => (
              <TriStateControl
                key={name}
                label={t(usageNames[name].key, usageNames[name].english)}
                value={usage?.[name] ?? 'allowed'}
                onChange={(value) =>
                  change({ ...rules, defaults: { ...rules.defaults, usage: { ...usage, [name]: value } } })
                }
              />
            ))}
          </section>
          <div className="border-t pt-2">
            <Accordion
              sections={[
                {
                  title: t('restrictions.exports', 'Formats and sizes'),
                  content: (
                    <div className="grid gap-4 px-2 pb-3">
                      <ExportLists rules={rules} onChange={change} />
                    </div>
                  ),
                },
                ...groups.map((group) => ({
                  title: t(groupNames[group].key, groupNames[group].english),
                  content: (
                    <div className="grid gap-2 px-2 pb-3">
                      <TypePermissionsEditor
                        group={group}
                        prefix={`restriction-${group}`}
                        flags={rules.defaults[group] ?? {}}
                        onToggle={(property, value) => setFlag(group, property, value)}
                      />
                    </div>
                  ),
                })),
              ]}
            />
          </div>
        </>
      )}
    </div>
  )
}
