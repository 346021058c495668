import { useMemo, useState } from 'react'
import { fetchDesignProject } from '~/modules/create/services/fetchDesignProject'
import { mailGroups, newsletterBlocks } from '~/modules/newsletters/blocks/newsletterBlocks'
import { createEmailAdapter } from '~/modules/newsletters/content/createEmailAdapter'
import { filmLink } from '~/modules/newsletters/content/filmLink'
import {
  joinNewsletters,
  type MailFacts,
  mailWidth,
  newsletterOf,
  writeNewsletter,
} from '~/modules/newsletters/content/newsletter'
import { addRow } from '~/modules/newsletters/content/addRow'
import { BuiltHistoryContext } from '~/modules/create/services/builder/history/builtHistory'
import { type BuiltPlace, openBuilt, type StoredBuilt } from '~/modules/create/services/builder/openBuilt'
import { type PageEditor, PageEditorContext } from '~/shared/builder/pageEditor'
import { readByAccess } from '~/modules/create/services/builder/readByAccess'
import { useBuiltProject } from '~/modules/create/services/builder/useBuiltProject'
import { followGlobalStyles } from '~/shared/builder/inspector/globalStyles'
import { useCompany } from '~/shared/builder/useCompany'
import { createBuilderView } from '~/shared/builder/stage/builderView'
import { NewsletterContext } from './newsletterEditor'
import { NewsletterFrame } from './NewsletterFrame'

type Props = BuiltPlace & { stored: StoredBuilt<MailFacts> }

export function OpenedNewsletter({ stored, ...place }: Props) {
  const { project } = stored
  const { isReadOnly, isGuest, backHref, accessToken } = place
  const { id, workspace_id } = project
  const company = useCompany()
  const [mail] = useState(() =>
    openBuilt(stored, {
      kind: 'newsletter',
      isReadOnly,
      accessToken,
      width: mailWidth,
      write: writeNewsletter,
      join: joinNewsletters,
      readNewest: async () => {
        const newest = await (accessToken ? readByAccess(accessToken, id) : fetchDesignProject(id))
        return newest ? { content: newsletterOf(newest), version: newest.current_version ?? null } : undefined
      },
    }),
  )
  const { pages, session } = mail
  const [view] = useState(createBuilderView)
  const editor = useMemo((): PageEditor => {
    const dress = () => {
      const builder = pages.builder.get()
      if (builder) followGlobalStyles(builder, [company.fontBody, company.fontHeading])
    }
    const add = (markup: string) => {
      const builder = pages.builder.get()
      if (!builder) return
      addRow(builder, markup)
      dress()
    }
    return {
      kind: 'newsletter',
      workspaceId: workspace_id,
      isReadOnly,
      pages,
      view,
      adapter: createEmailAdapter({ pages, view, workspaceId: workspace_id, add }),
      groups: mailGroups,
      blocks: newsletterBlocks(company),
      add,
      dress,
      filmMarkup: filmLink,
    }
  }, [pages, view, workspace_id, isReadOnly, company])
  const { dialogs, banner, name, nameEntries, history, isStored } = useBuiltProject({
    ...place,
    project,
    built: mail,
    editorKind: 'newsletter',
    address: '/create/email-editor?design=',
    contentOf: newsletterOf,
    write: writeNewsletter,
  })
  return (
    <NewsletterContext value={pages}>
      <PageEditorContext value={editor}>
        <BuiltHistoryContext value={history}>
          <NewsletterFrame {...{ project, name, session, isStored, isGuest, backHref, nameEntries, banner }} />
          {dialogs}
        </BuiltHistoryContext>
      </PageEditorContext>
    </NewsletterContext>
  )
}
