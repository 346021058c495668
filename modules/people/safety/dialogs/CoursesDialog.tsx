import { useQuery } from '@tanstack/react-query'
import { Pencil, Plus, Trash2 } from 'lucide-react'
import { useState } from 'react'
import { coursesQuery, type Course } from '~/modules/people/safety/safetyData'
import { useRows } from '~/modules/people/services/useRows'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { askToConfirm } from '~/shared/ui/askToConfirm'
import { Button } from '~/shared/ui/Button'
import { Dialog } from '~/shared/ui/Dialog'
import { MoreMenu } from '~/shared/ui/MoreMenu'
import { QueryView } from '~/shared/ui/QueryView'
import { Tag } from '~/shared/ui/Tag'
import { CourseDialog } from './CourseDialog'

/** The courses that there are, and the way to change them. */
export function CoursesDialog({ onClose }: { onClose: () => void }) {
  const { t } = useTranslation('safety')
  const query = useQuery(coursesQuery(useWorkspaceId()))
  const { remove } = useRows('plotvex_training_courses')
  const [opened, setOpened] = useState<{ edit?: Course }>()
  if (opened) return <CourseDialog course={opened.edit} onClose={() => setOpened(undefined)} />
  if (query.data?.length === 0) return <CourseDialog onClose={onClose} />
  const ask = async ({ id, name }: Course) => {
    const isSure = await askToConfirm({
      title: t('deleteTitle', 'Delete “{{name}}”?', { name }),
      text: t('course.deleteText', 'The record of who has done it is deleted, too. This cannot be undone.'),
      action: t('common:delete', 'Delete'),
      danger: true,
    })
    if (isSure) remove.mutate(id)
  }
  return (
    <Dialog
      title={t('course.title', 'Courses')}
      onClose={onClose}
      footer={
        <Button icon={Plus} onClick={() => setOpened({})}>
          {t('course.new', 'New Course')}
        </Button>
      }
    >
      <QueryView query={query} size="panel">
        {(courses) => (
          <ul className="divide-y">
            {courses.map((course) => (
              <li key={course.id} className="flex items-center gap-3 py-2.5 text-sm">
                <span className="min-w-0 flex-1">
                  <span className="block truncate font-medium">{course.name}</span>
                  <span className="block truncate text-xs text-muted-foreground">
                    {[
                      t('course.lasts', '{{count}} min', { count: course.duration_minutes }),
                      course.requires_renewal &&
                        t('course.every', 'again after {{count}} days', { count: course.renewal_period_days ?? 0 }),
                    ]
                      .filter(Boolean)
                      .join(' · ')}
                  </span>
                </span>
                {course.is_mandatory && <Tag>{t('course.must', 'For everybody')}</Tag>}
                <MoreMenu
                  name={course.name}
                  entries={[
                    { label: t('edit', 'Edit'), icon: Pencil, onSelect: () => setOpened({ edit: course }) },
                    'line',
                    {
                      label: t('common:delete', 'Delete'),
                      icon: Trash2,
                      danger: true,
                      onSelect: () => void ask(course),
                    },
                  ]}
                />
              </li>
            ))}
          </ul>
        )}
      </QueryView>
    </Dialog>
  )
}
