import { Lock } from 'lucide-react'
import type { ReactNode } from 'react'
import type { VideoClip } from '~/modules/videos/model/film'
import {
  effectivePermission,
  nameOfProperty,
  type RestrictedProperty,
  type RestrictionGroup,
} from '~/packages/core/templates/rules/filmRules'
import { useFilmEditor } from '~/modules/videos/screen/filmEditor'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useObservable } from '~/shared/editor/observable'

type Props = {
  clip: VideoClip
  property: RestrictedProperty
  /** Stands within a section that has its own margins. */
  isInset?: boolean
  children: ReactNode
}

/** Fields of a clip that the template of the film may keep as they are, with the reason. */
export function Held({ clip, property, isInset = false, children }: Props) {
  const { t } = useTranslation('videos')
  const rules = useObservable(useFilmEditor().held)
  if (!rules || effectivePermission(rules, clip, property)) return children
  const name = nameOfProperty(clip.type as RestrictionGroup, property)
  return (
    <fieldset disabled className={isInset ? 'grid min-w-0 gap-3' : 'min-w-0 border-b *:last:border-b-0'}>
      <p className={`flex items-start gap-1.5 text-xs text-muted-foreground ${isInset ? '' : 'px-4 pt-4'}`}>
        <Lock size={12} className="mt-0.5 shrink-0" aria-hidden />
        {t('held.property', 'The template keeps this as it is: {{name}}', { name: t(name.key, name.english) })}
      </p>
      <div className="grid min-w-0 gap-3 opacity-60">{children}</div>
    </fieldset>
  )
}
