import { CodeXml, Send, Sparkles, Undo2 } from 'lucide-react'
import { useCallback, useEffect, useRef, useState } from 'react'
import { useLocation, useNavigate } from 'react-router'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { OfferPage } from '~/modules/growth/proposals/composer/OfferPage'
import { proposalList } from '~/modules/growth/proposals/proposals'
import type { WholeProposal } from '~/modules/growth/proposals/proposalsData'
import { ProposalBadge } from '~/modules/growth/proposals/ProposalBadge'
import { useProposalMenu } from '~/modules/growth/proposals/useProposalMenu'
import { UnsavedQuestion } from '~/modules/growth/services/UnsavedQuestion'
import { useWorkspaceSettings } from '~/packages/core/workspace/useWorkspaceSettings'
import { Button } from '~/shared/ui/Button'
import { IconButton } from '~/shared/ui/IconButton'
import { Tabs } from '~/shared/ui/Tabs'
import { useMatchMedia } from '~/shared/ui/useMatchMedia'
import { usePageTitle } from '~/shared/ui/usePageTitle'
import { BackToList } from '~/shared/ui/BackToList'
import { PageHead } from '~/shared/ui/PageHead'
import { DraftDialog } from './DraftDialog'
import { formOfProposal } from './formOfProposal'
import { ProposalSide } from './ProposalSide'
import { SendDialog } from './SendDialog'
import { usualHtml } from '~/shared/documents/documentSource'
import { SourcePanel, type SourceHandle } from './SourcePanel'
import { useAutosave } from './useAutosave'
import { useDocumentAi } from './useDocumentAi'
import { useProposalForm } from './useProposalForm'
import { useProposalPage } from './useProposalPage'

/** Where a proposal is written: the page in the middle as the customer will read it, what stands on it beside. */
export function ProposalEditor({ proposal }: { proposal: WholeProposal }) {
  const { t } = useTranslation('proposals')
  const { settings } = useWorkspaceSettings()
  const control = useProposalForm(() => formOfProposal(proposal), undefined, true)
  const { form, change } = control
  const page = useProposalPage(form)
  const saving = useAutosave(proposal.id, form)
  const style = settings.default_template_set
  const html = form.html ?? usualHtml(form.type, typeof style === 'string' ? style : 'modern')
  const latest = useRef(html)
  useEffect(() => {
    latest.current = html
  })
  const write = (next: string) => change({ html: next })
  const ai = useDocumentAi({ form, html, currentHtml: () => latest.current, onChange: write })
  const source = useRef<SourceHandle>(null)
  const titleField = useRef<HTMLInputElement>(null)
  const selectInSource = useCallback((text: string, before: number) => source.current?.select(text, before), [])
  const [isWriting, setWriting] = useState(false)
  const navigate = useNavigate()
  const { state, pathname } = useLocation()
  const isToSend = state === 'send'
  useEffect(() => {
    // Asked once: not again after a reload, or when the proposal is taken back to change it.
    if (isToSend) void navigate(pathname, { replace: true, state: null })
  }, [isToSend, navigate, pathname])
  const [asks, setAsks] = useState<'draft' | 'send' | undefined>(isToSend ? 'send' : undefined)
  const [tab, setTab] = useState<'write' | 'page'>('write')
  const isWide = useMatchMedia('(min-width: 64rem)')
  const { menu, questions } = useProposalMenu(proposal)
  usePageTitle(form.title || t('untitled', 'Untitled'))
  const states = {
    saved: t('saved', 'Saved'),
    saving: t('saving', 'Saving…'),
    failed: t('notSavedYet', 'Not saved yet'),
  }

  const askToSend = () => {
    if (form.title.trim()) setAsks('send')
    // It says itself what is missing.
    else titleField.current?.focus()
  }

  const paper = (
    <div className="scroll-region bg-background px-4 py-6 md:px-8">
      <div className="mx-auto max-w-[840px]">
        <OfferPage form={form} onSelect={selectInSource} />
      </div>
    </div>
  )
  const text = isWriting && (
    <SourcePanel ref={source} html={html} ai={ai} onChange={write} onClose={() => setWriting(false)} />
  )
  const side = (
    <div className="scroll-region bg-card lg:w-[420px] lg:flex-none lg:border-s">
      <ProposalSide control={control} />
    </div>
  )
  return (
    <main className="flex min-h-0 min-w-0 flex-1 flex-col bg-card [--ground:hsl(var(--card))]">
      <PageHead
        hasLine
        path={<BackToList href={proposalList.href} />}
        field={
          <input
            ref={titleField}
            aria-label={t('title', 'Title')}
            aria-invalid={!form.title.trim()}
            placeholder={t('enterTitle', 'Please enter a title')}
            value={form.title}
            onChange={(event) => change({ title: event.target.value })}
            className="heading w-full truncate rounded-sm bg-transparent px-1 text-xl outline-none hover:bg-hover focus-visible:ring-2 focus-visible:ring-ring"
          />
        }
        beside={
          <>
            <span className="max-md:hidden">
              <ProposalBadge proposal={proposal} />
            </span>
            <output className="w-24 text-end text-xs text-subtle-foreground max-md:hidden">
              {states[saving.state]}
            </output>
          </>
        }
        actions={
          <>
            {ai.undo && <IconButton icon={Undo2} label={t('undoAi', 'Undo the AI’s change')} onClick={ai.undo} />}
            {isWide ? (
              <>
                <Button icon={Sparkles} onClick={() => setAsks('draft')}>
                  {t('draftWithAi', 'Draft with AI')}
                </Button>
                <Button icon={CodeXml} aria-pressed={isWriting} onClick={() => setWriting(!isWriting)}>
                  {t('editText', 'Edit text')}
                </Button>
              </>
            ) : (
              <>
                <IconButton
                  icon={Sparkles}
                  label={t('draftWithAi', 'Draft with AI')}
                  onClick={() => setAsks('draft')}
                />
                <IconButton
                  icon={CodeXml}
                  label={t('editText', 'Edit text')}
                  aria-pressed={isWriting}
                  onClick={() => setWriting(!isWriting)}
                />
              </>
            )}
            {menu}
            <Button variant="primary" icon={Send} onClick={askToSend}>
              {t('send', 'Send')}
            </Button>
          </>
        }
      />
      {isWide ? (
        <div className="flex min-h-0 flex-1">
          {text}
          {paper}
          {!isWriting && side}
        </div>
      ) : (
        <>
          <Tabs
            isPageWide
            label={form.title}
            value={tab}
            onChange={setTab}
            tabs={[
              { value: 'write', label: t('write', 'Write') },
              { value: 'page', label: t('page', 'Page') },
            ]}
          />
          {tab === 'page' ? paper : text || side}
        </>
      )}
      {asks === 'draft' && <DraftDialog ai={ai} onClose={() => setAsks(undefined)} />}
      {asks === 'send' && (
        <SendDialog id={proposal.id} form={form} page={page} save={saving.save} onClose={() => setAsks(undefined)} />
      )}
      {questions}
      <UnsavedQuestion state={saving.state} />
    </main>
  )
}
