/*
 * Shows the mail templates of a workspace in a table that can be searched, filtered and sorted.
 * The control made from templateList holds that state: it feeds the page query, and the bar and
 * the table share it, so a change in either leads to a new query and new rows. A second query
 * supplies the folder choices. The right to send decides whether the button for a new template and
 * the row menus appear; the list itself is shown without it.
 */
import { useQuery } from '@tanstack/react-query'
import { LayoutTemplate, Plus } from 'lucide-react'
import { useNavigate } from 'react-router'
import { CampaignTabs } from '~/modules/marketing/campaigns/CampaignTabs'
import { useMarketingRights } from '~/modules/marketing/services/useMarketingRights'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { text } from '~/packages/core/text'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { ListBar } from '~/shared/records/ListBar'
import { RecordTable, type RecordColumn } from '~/shared/records/RecordTable'
import { useRecordList } from '~/shared/records/useRecordList'
import { Button } from '~/shared/ui/Button'
import { EmptyState } from '~/shared/ui/EmptyState'
import { Moment } from '~/shared/ui/Moment'
import { Page } from '~/shared/ui/Page'
import { RecordLink } from '~/shared/ui/RecordLink'
import { Tag } from '~/shared/ui/Tag'
import { templateAddress, templateCategories, templateList } from './templates'
import { templatesPageQuery, usedFoldersQuery, type MailTemplate } from './templatesData'
import { useTemplateActions } from './useTemplateActions'

/**
 * Finds the translated label of a stored category: 'follow_up' gives "Follow-up" in English. A
 * value that templateCategories lacks is shown as stored, and null matches no entry, so the cell
 * stays blank. This is a component because it needs the translation hook, which a plain cell
 * function should not call.
 */
function Category({ value }: { value: string | null }) {
  const { t } = useTranslation('mailTemplates')
  const known = templateCategories.find((one) => one.value === value)
  return known ? t(known.label.key, known.label.english) : value
}

/**
 * The bar and the table receive this same array, so both work from one set of columns. It lives
 * outside the component and keeps its identity between renders; its labels are therefore text()
 * values rather than results of t.
 */
const columns: RecordColumn<MailTemplate>[] = [
  {
    id: 'name',
    label: text('marketing:name', 'Name'),
    sort: 'name',
    width: 200,
    grow: 1,
    cell: ({ id, name }) => (
      <span className="font-medium">
        <RecordLink name={name} href={templateAddress(id)} hasMark={false} />
      </span>
    ),
  },
  {
    id: 'category',
    label: text('mailTemplates:categoryLabel', 'Category'),
    sort: 'category',
    width: 112,
    cell: ({ category }) => <Category value={category} />,
  },
  {
    id: 'subject',
    label: text('marketing:subject', 'Subject'),
    width: 240,
    grow: 2,
    cell: ({ subject_template }) => subject_template,
  },
  {
    id: 'tags',
    label: text('mailTemplates:tags', 'Tags'),
    width: 180,
    // Without tags the expression is false, which React renders as nothing, so no empty flex box
    // is left in the cell.
    cell: ({ tags }) =>
      tags.length > 0 && (
        <span className="flex gap-1">
          {tags.map((tag) => (
            <Tag key={tag}>{tag}</Tag>
          ))}
        </span>
      ),
  },
  {
    id: 'folder',
    label: text('mailTemplates:folder', 'Folder'),
    width: 120,
    // A template can still point to a folder that was marked as deleted; its name is then hidden.
    // With no folder at all the result is undefined, which is blank too.
    cell: ({ folder }) => !folder?.deleted_at && folder?.name,
  },
  {
    id: 'changed',
    label: text('mailTemplates:changed', 'Changed'),
    sort: 'updated_at',
    width: 110,
    cell: ({ updated_at }) => <Moment value={updated_at} />,
  },
]

/** Mails to begin with. */
export function TemplatesScreen() {
  const { t } = useTranslation('mailTemplates')
  const navigate = useNavigate()
  const control = useRecordList(templateList)
  const workspaceId = useWorkspaceId()
  const page = useQuery(templatesPageQuery(workspaceId, control.state))
  // The empty default lets the folder filter render without choices until the query has answered.
  const { data: folders = [] } = useQuery(usedFoldersQuery(workspaceId))
  const { canSend } = useMarketingRights()
  const actions = useTemplateActions()
  // False without the right to send, and React then draws nothing. The same element serves the
  // page header and the empty state.
  const newTemplate = canSend && (
    <Button variant="primary" icon={Plus} onClick={() => void navigate('/marketing/templates/new')}>
      {t('new', 'New Template')}
    </Button>
  )
  return (
    <Page title={t('marketing:campaigns', 'Campaigns')} ground="sheet" scrolls={false} actions={newTemplate}>
      <CampaignTabs />
      <ListBar
        control={control}
        searchLabel={t('search', 'Search templates')}
        columns={columns}
        options={{ folder_id: folders.map(({ id, name }) => ({ value: id, label: name })) }}
      />
      <RecordTable
        control={control}
        query={page}
        columns={columns}
        label={t('templates', 'Templates')}
        nameOf={({ name }) => name}
        menuOf={canSend ? (template) => actions(template) : undefined}
        listRow={(template) => ({
          href: templateAddress(template.id),
          title: template.name,
          detail: template.subject_template,
        })}
        empty={
          <EmptyState
            icon={LayoutTemplate}
            title={t('none', 'No templates yet')}
            text={t('use', 'Keep the emails that you write again and again')}
            actions={newTemplate}
          />
        }
        noMatch={t('noMatch', 'No templates match')}
        failed={t('failed', 'Templates could not be loaded')}
      />
    </Page>
  )
}
