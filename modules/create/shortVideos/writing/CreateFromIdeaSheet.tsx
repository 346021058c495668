import { useQueryClient } from '@tanstack/react-query'
import { Images, PencilLine, Sparkles, Video } from 'lucide-react'
import { useState } from 'react'
import { translateRefusal } from '~/packages/core/languages/translateRefusal'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import type { FunctionAnswer } from '~/packages/db/callFunction'
import { Button } from '~/shared/ui/Button'
import { Dialog } from '~/shared/ui/Dialog'
import { SegmentedRadioGroup } from '~/shared/ui/SegmentedRadioGroup'
import { showToast } from '~/shared/ui/showToast'
import { Skeleton } from '~/shared/ui/Skeleton'
import { Textarea } from '~/shared/ui/Textarea'
import { usePersistedState } from '~/shared/ui/usePersistedState'
import { invokeGlintoFunction, SessionMissing } from '~/modules/create/shortVideos/coachCalls'
import { ScriptPreview } from '~/modules/create/shortVideos/post/ScriptPreview'
import { contentTypes, type ContentType } from '~/modules/create/shortVideos/posts'
import { draftKeys } from '~/modules/create/shortVideos/drafts'
import { keepPost } from '~/modules/create/shortVideos/postsData'
import { captionFor, useHashtagSet } from '~/modules/create/shortVideos/sharing/hashtags'
import { PlainNote } from './PlainNote'
import { RefineField } from './RefineField'
import { useWriting } from './useWriting'

type Result = FunctionAnswer<'glinto-generate-from-idea'>
type Kept = { idea: string; type: ContentType; result: Result | null }

const empty: Kept = { idea: '', type: 'video', result: null }

type Next = 'recorder' | 'pictures'

type Props = {
  onClose: () => void
  /** With the id of the post that was made, and what is to be made of it at once. */
  onCreated: (id: string, next?: Next) => void
  onWriteOneself: (idea: string) => void
}

/** Makes a whole post from a few words. What was typed stays until it is used or given up. */
export function CreateFromIdeaSheet({ onClose, onCreated, onWriteOneself }: Props) {
  const { t } = useTranslation('glinto')
  const workspaceId = useWorkspaceId()
  const queryClient = useQueryClient()
  const [kept, keep, forget] = usePersistedState(draftKeys.new, empty)
  const [problem, setProblem] = useState('')
  const [isSaving, setSaving] = useState(false)
  const writing = useWriting()
  const tags = useHashtagSet()
  const { idea, type, result } = kept
  const close = () => {
    forget()
    onClose()
  }
  const generate = async () => {
    const words = idea.trim()
    if (words.length < 3) {
      return setProblem(t('createFromIdea.enterIdea', 'Please enter your idea (at least a few words)'))
    }
    setProblem('')
    keep({ ...kept, result: null })
    try {
      const answer = await writing.ask(() =>
        invokeGlintoFunction('generate-from-idea', { idea: words, preferredType: type }),
      )
      if (answer) keep((now) => ({ ...now, result: answer }))
    } catch (error) {
      if (error instanceof SessionMissing)
        return setProblem(t('createFromIdea.signInGenerate', 'Please sign in to generate content.'))
      const title =
        error instanceof Error
          ? await translateRefusal(error.message)
          : t('createFromIdea.generateFailed', 'Failed to generate content')
      setProblem(title)
      showToast({ kind: 'error', title })
    }
  }
  const save = async (next?: Next) => {
    if (!result) return
    setSaving(true)
    try {
      const row = { ...result.suggestion, is_plain: result.is_plain, source_type: 'user', workspace_id: workspaceId }
      const { id } = await keepPost(row)
      void queryClient.invalidateQueries({ queryKey: ['glinto-posts'] })
      close()
      onCreated(id, next)
    } catch {
      showToast({ kind: 'error', title: t('post.notSaved', 'The post could not be saved') })
    } finally {
      setSaving(false)
    }
  }
  const post = result?.suggestion
  return (
    <Dialog
      title={t('newPost', 'New post')}
      text={t('createFromIdea.text', 'A few words are enough. You get headline, script and caption.')}
      size="lg"
      onClose={close}
      isFilled={idea.trim() !== ''}
      action={
        post
          ? type === 'video'
            ? { label: t('createFromIdea.use', 'Use this post'), onClick: () => void save(), loading: isSaving }
            : { label: t('pictures.make', 'Make images'), onClick: () => void save('pictures'), loading: isSaving }
          : {
              label: t('createFromIdea.generate', 'Write the post'),
              onClick: () => void generate(),
              loading: writing.isWriting,
            }
      }
      footer={
        writing.isWriting ? (
          <Button loading={false} onClick={writing.stop}>
            {t('writing.stop', 'Stop writing')}
          </Button>
        ) : post ? (
          <OtherWays isVideo={type === 'video'} loading={isSaving} onSave={(next) => void save(next)} />
        ) : (
          <Button
            variant="ghost"
            icon={PencilLine}
            onClick={() => {
              forget()
              onWriteOneself(idea)
            }}
          >
            {t('createFromIdea.oneself', 'Write it myself')}
          </Button>
        )
      }
    >
      <div className="grid gap-4">
        <Textarea
          label={t('createFromIdea.idea', 'What is it about?')}
          placeholder={t('createFromIdea.sample', 'Opening the kiln at dawn')}
          rows={2}
          maxLength={5000}
          value={idea}
          disabled={writing.isWriting}
          problem={problem || undefined}
          onChange={(next) => keep({ ...kept, idea: next })}
        />
        <SegmentedRadioGroup
          label={t('post.type', 'Kind')}
          options={contentTypes.map(({ value, label }) => ({ value, label: t(label.key, label.english) }))}
          value={type}
          disabled={writing.isWriting}
          onChange={(next) => keep({ ...kept, type: next })}
        />
        {writing.isWriting && !post && <Skeleton rows={4} size="panel" />}
        {post && (
          <section aria-label={t('createFromIdea.result', 'Your post')} className="grid gap-4 border-t pt-4">
            <h3 className="heading text-xl">{post.headline}</h3>
            {result.is_plain && <PlainNote />}
            <ScriptPreview script={post.script_content} />
            <p className="text-sm whitespace-pre-wrap text-muted-foreground">
              {captionFor({ caption: post.caption, hashtags: post.hashtags }, tags)}
            </p>
            <RefineField
              originalIdea={idea}
              draft={post}
              contentType={type}
              writing={writing}
              onChange={(draft) =>
                keep((now) =>
                  now.result
                    ? { ...now, result: { ...now.result, suggestion: { ...now.result.suggestion, ...draft } } }
                    : now,
                )
              }
            />
            <div>
              <Button
                icon={Sparkles}
                variant="ghost"
                disabled={writing.isWriting}
                loading={false}
                onClick={() => generate()}
              >
                {t('createFromIdea.again', 'Write another one')}
              </Button>
            </div>
          </section>
        )}
      </div>
    </Dialog>
  )
}

type OtherProps = { isVideo: boolean; loading: boolean; onSave: (next?: Next) => void }

/** How else somebody goes on with a post that is written. */
function OtherWays({ isVideo, loading, onSave }: OtherProps) {
  const { t } = useTranslation('glinto')
  if (!isVideo)
    return (
      <Button loading={loading} onClick={() => onSave()}>
        {t('createFromIdea.use', 'Use this post')}
      </Button>
    )
  return (
    <>
      <Button icon={Video} loading={loading} onClick={() => onSave('recorder')}>
        {t('recorder.record', 'Record')}
      </Button>
      <Button icon={Images} loading={loading} onClick={() => onSave('pictures')}>
        {t('pictures.make', 'Make images')}
      </Button>
    </>
  )
}
