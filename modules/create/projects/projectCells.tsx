import { useTranslation } from '~/packages/core/languages/useTranslation'
import { Link } from 'react-router'
import { useProjectAddress } from '~/shared/editor/projects/openProjectByType'
import { projectKinds } from '~/shared/editor/projects/projectKinds'
import type { ListedProject } from '~/modules/create/services/projects/listedProject'
import { ProjectPicture } from '~/modules/create/services/projects/ProjectPicture'

/** The name of a project with a small picture, leading into its editor. */
export function ProjectLink(project: ListedProject) {
  const addressOf = useProjectAddress()
  return (
    <Link
      to={addressOf(project.id, project.kind)}
      className="ring-inset-focus flex max-w-full items-center gap-2.5 rounded-xs font-medium"
    >
      <span className="block h-7 w-9 shrink-0 overflow-hidden rounded-sm border">
        <ProjectPicture {...project} size="row" />
      </span>
      <span className="min-w-0 truncate">{project.name}</span>
    </Link>
  )
}

export function KindName({ kind, is_template }: Pick<ListedProject, 'kind' | 'is_template'>) {
  const { t } = useTranslation()
  const { one, icon: Icon } = projectKinds[kind]
  return (
    <span className="inline-flex items-center gap-2 align-middle">
      <Icon size={14} className="text-muted-foreground" aria-hidden />
      {is_template ? t('projects:kinds.template', 'Template') : t(one.key, one.english)}
    </span>
  )
}

/** The sides of a page, or the length of a text. */
export function ProjectSize({ canvas_width: width, canvas_height: height, word_count: count }: ListedProject) {
  const { t } = useTranslation('projects')
  if (count) return t('words', { defaultValue_one: '{{count}} word', defaultValue_other: '{{count}} words', count })
  return width && height && `${Math.round(width)} × ${Math.round(height)}`
}
