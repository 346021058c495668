import { ProjectPicker } from '~/shared/flow/projects/ProjectPicker'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { Combobox } from '~/shared/ui/Combobox'
import type { Report } from './useReport'

type Props = { report: Pick<Report, 'people' | 'person' | 'project' | 'hasProject' | 'change'> }

/** Narrows all reports to a person or a project. */
export function ReportFilters({ report }: Props) {
  const { t } = useTranslation('time')
  const { people, person, project, hasProject, change } = report
  return (
    <>
      {people.length > 1 && (
        <span className="w-44">
          <Combobox
            hideLabel
            size="sm"
            label={t('person', 'Person')}
            placeholder={t('everybody', 'Everybody')}
            options={people.map(({ user_id, name, avatar_url }) => ({
              value: user_id,
              label: name,
              face: { url: avatar_url },
            }))}
            value={person}
            onChange={(next) => change('person', next)}
          />
        </span>
      )}
      {hasProject && (
        <span className="w-44">
          <ProjectPicker
            hideLabel
            size="sm"
            label={t('project', 'Project')}
            placeholder={t('everyProject', 'All projects')}
            value={project}
            onChange={(next) => change('project', next)}
          />
        </span>
      )}
    </>
  )
}
