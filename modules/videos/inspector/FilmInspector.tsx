import { useState } from 'react'
import { useChosenClip, useFilmEditor } from '~/modules/videos/screen/filmEditor'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { isDrawn, mediaKindOf } from '~/modules/videos/model/film'
import { useObservable } from '~/shared/editor/observable'
import { Tabs } from '~/shared/ui/Tabs'
import { AnimateFields } from './AnimateFields'
import { ClipFields } from './ClipFields'
import { EffectFields } from './EffectFields'
import { FilmFields } from './FilmFields'
import { FilterFields } from './FilterFields'
import { Held } from './Held'
import { KeyFields } from './KeyFields'

type Tab = 'clip' | 'animate' | 'effects'

/** What can be set of the chosen clip, or else of the film. */
export function FilmInspector() {
  const { t } = useTranslation('videos')
  const { isReadOnly, writing } = useFilmEditor()
  const clip = useChosenClip()
  const [tab, setTab] = useState<Tab>('clip')
  // The words of a new text are written there.
  if (useObservable(writing) && tab !== 'clip') setTab('clip')
  if (!clip) return <FilmFields />
  const hasPicture = clip.type === 'video' || clip.type === 'image' || clip.type === 'shape'
  const tabs = [
    { value: 'clip' as const, label: t('inspector.clip', 'Clip') },
    ...(isDrawn(clip) ? [{ value: 'animate' as const, label: t('inspector.animate', 'Animate') }] : []),
    ...(hasPicture ? [{ value: 'effects' as const, label: t('inspector.effects', 'Effects') }] : []),
  ]
  const shown = tabs.some(({ value }) => value === tab) ? tab : 'clip'
  return (
    <fieldset disabled={isReadOnly} className="min-w-0" key={clip.id}>
      <div className="px-4">
        <Tabs label={t('inspector.label', 'Properties of the clip')} tabs={tabs} value={shown} onChange={setTab} />
      </div>
      {shown === 'clip' && <ClipFields clip={clip} />}
      {shown === 'animate' && (
        <Held clip={clip} property="animation">
          <AnimateFields clip={clip} />
        </Held>
      )}
      {shown === 'effects' && (
        <>
          <Held clip={clip} property="filters">
            <FilterFields clip={clip} names={['saturation', 'hue', 'grayscale', 'blur']} />
          </Held>
          {['video', 'image'].includes(mediaKindOf(clip)) && (
            <Held clip={clip} property="effects">
              <KeyFields clip={clip} />
              <EffectFields clip={clip} />
            </Held>
          )}
        </>
      )}
    </fieldset>
  )
}
