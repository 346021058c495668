import { Link2, Trash2 } from 'lucide-react'
import { useState } from 'react'
import { ProductPictures } from '~/modules/growth/services/products/ProductPictures'
import { useStoredRefusal } from '~/packages/core/languages/useStoredRefusal'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { changeRow, deleteRow } from '~/shared/records/changeRow'
import { changesOf } from '~/shared/records/changesOf'
import { askToConfirm } from '~/shared/ui/askToConfirm'
import { Button } from '~/shared/ui/Button'
import { Checkbox } from '~/shared/ui/Checkbox'
import { DatePicker } from '~/shared/ui/DatePicker'
import { dayOf } from '~/shared/ui/days'
import { Dialog } from '~/shared/ui/Dialog'
import { safeLink } from '~/shared/ui/safeLink'
import { Select } from '~/shared/ui/Select'
import { Textarea } from '~/shared/ui/Textarea'
import { TextField } from '~/shared/ui/TextField'
import { TimeField } from '~/shared/ui/TimeField'
import { ConnectDialog } from './ConnectDialog'
import { clockOf, platforms } from './planner'
import { keepPost, type SocialAccount, type SocialPost } from './plannerData'
import { usePlannerChange } from './usePlannerChange'

type Props = {
  post?: SocialPost
  day?: string
  accounts: SocialAccount[]
  /** Hears of a new post that waits as a draft while somebody connects an account. */
  onKept: (id: string) => void
  onClose: () => void
}

const isPast = (at: Date) => at.getTime() < Date.now()

/** The stored instant as the reader's own day and hour. */
function fieldsOf({ post, day, accounts }: Omit<Props, 'onKept' | 'onClose'>) {
  const at = post?.scheduled_at ? new Date(post.scheduled_at) : null
  const [first] = accounts
  return {
    platform: post?.platform ?? first?.platform ?? 'twitter',
    account_id: post ? (post.account_id ?? '') : (first?.id ?? ''),
    content: post?.content ?? '',
    link_url: post?.link_url ?? '',
    media_urls: post?.media_urls ?? [],
    day: at ? dayOf(at) : (day ?? null),
    time: at ? clockOf(at) : day ? '09:00' : null,
    isScheduled: post ? post.status === 'scheduled' : false,
  }
}

type Fields = ReturnType<typeof fieldsOf>

const instantOf = ({ day, time }: Fields) => (day && time ? new Date(`${day}T${time}`) : null)

const rowOf = (fields: Fields) => ({
  platform: fields.platform,
  account_id: fields.account_id || null,
  content: fields.content,
  link_url: fields.link_url.trim() || null,
  media_urls: fields.media_urls,
  scheduled_at: instantOf(fields)?.toISOString() ?? null,
  status: fields.isScheduled ? 'scheduled' : 'draft',
})

/** What still keeps a post from being stored, or from being published at its time. */
function useProblems(fields: Fields, account: SocialAccount | undefined) {
  const { t } = useTranslation('planner')
  const link = fields.link_url.trim()
  return {
    account: fields.isScheduled && !account?.is_connected && t('accountMissing', 'Choose an account that is connected'),
    content: !fields.content.trim() && t('contentMissing', 'Write the post first'),
    link: link !== '' && !safeLink(link) && t('linkWrong', 'Enter a link that begins with https://'),
    media:
      (account?.platform ?? fields.platform) === 'instagram' &&
      fields.isScheduled &&
      fields.media_urls.length === 0 &&
      t('pictureMissing', 'Instagram takes no post without a picture'),
    time: fields.isScheduled && !instantOf(fields) && t('timeMissing', 'Choose day and time'),
  }
}

/** A post for one account. Its time is the reader's own. */
export function PostDialog({ post, day, accounts, onKept, onClose }: Props) {
  const { t } = useTranslation('planner')
  const workspaceId = useWorkspaceId()
  const { run, isBusy } = usePlannerChange()
  const failure = useStoredRefusal(post?.failure)
  const [id] = useState(() => post?.id ?? crypto.randomUUID())
  const [first] = useState(() => fieldsOf({ post, day, accounts }))
  const [fields, setFields] = useState(first)
  const [isTried, setTried] = useState(false)
  const [isUploading, setUploading] = useState(false)
  const change = (changes: Partial<typeof fields>) => setFields((before) => ({ ...before, ...changes }))
  /** Whoever says when, wants it published then. */
  const plan = (when: { day?: string | null; time?: string | null }) =>
    setFields((before) => {
      const next = { ...before, ...when }
      const wasTimed = before.day !== null && before.time !== null
      return { ...next, isScheduled: before.isScheduled || (!wasTimed && next.day !== null && next.time !== null) }
    })
  const isOut = post?.status === 'published' || post?.status === 'publishing'
  const at = instantOf(fields)
  const [isConnecting, setConnecting] = useState<boolean>()
  const connected = accounts.find((one) => one.is_connected)
  // Whoever has just connected the first account means that one.
  const account =
    accounts.find((one) => one.id === fields.account_id) ??
    (isConnecting !== undefined || accounts.length === 1 ? connected : undefined)
  const platform = account?.platform ?? fields.platform
  /** The page itself may go to the network and come back to this post, so what is written waits as a draft. */
  const connect = async () => {
    setConnecting(true)
    if (post || !fields.content.trim()) return
    const draft = { ...rowOf(fields), status: 'draft', id, workspace_id: workspaceId }
    if (await run(() => keepPost(draft))) onKept(id)
  }
  const problems = useProblems(fields, account)
  const told = (problem: string | false) => (isTried && problem ? problem : undefined)
  const save = async () => {
    setTried(true)
    if (fields.isScheduled && !connected) return connect()
    if (Object.values(problems).some(Boolean)) return
    const row = rowOf({
      ...fields,
      ...(account && { account_id: account.id, platform }),
    })
    // What a colleague has changed meanwhile stays, such as its day. A post that failed is planned anew.
    const store = () =>
      post
        ? changeRow('social_posts', id, {
            ...changesOf(row, rowOf(first), post),
            ...(post.failure && { status: row.status }),
          })
        : keepPost({ ...row, id, workspace_id: workspaceId })
    if (await run(store)) onClose()
  }
  const remove = async () => {
    const isSure = await askToConfirm({
      title: t('deletePost', 'Delete this post?'),
      text: isOut
        ? t('deletePublished', 'It stays on the network, and is gone from the plan.')
        : t('deletePlanned', 'Its text and pictures are lost.'),
      action: t('common:delete', 'Delete'),
    })
    if (isSure && (await run(() => deleteRow('social_posts', id)))) onClose()
  }
  return (
    <Dialog
      title={
        isOut ? t('publishedPost', 'Published post') : post ? t('editPost', 'Edit post') : t('newPost', 'New post')
      }
      onClose={onClose}
      action={
        isOut
          ? undefined
          : { label: t('savePost', 'Save post'), onClick: () => void save(), loading: isBusy || isUploading }
      }
      footer={
        post && (
          <Button variant="ghost" icon={Trash2} onClick={remove} loading={false}>
            {t('common:delete', 'Delete')}
          </Button>
        )
      }
    >
      <div className="grid gap-4">
        {failure && <p className="rounded-md bg-red-soft px-3 py-2 text-sm text-red-text">{failure}</p>}
        <AccountField
          accounts={accounts}
          value={account?.id ?? fields.account_id}
          isOut={isOut}
          problem={told(problems.account)}
          onChange={change}
          onConnect={() => void connect()}
        />
        <Textarea
          label={t('content', 'Text')}
          rows={5}
          required
          disabled={isOut}
          value={fields.content}
          onChange={(content) => change({ content })}
          problem={told(problems.content)}
        />
        <TextField
          label={t('link', 'Link')}
          type="url"
          placeholder="https://"
          disabled={isOut}
          value={fields.link_url}
          onChange={(link_url) => change({ link_url })}
          problem={told(problems.link)}
        />
        <Pictures
          pictures={fields.media_urls}
          isOut={isOut}
          problem={told(problems.media)}
          onChange={(next) => setFields((before) => ({ ...before, media_urls: next(before.media_urls) }))}
          onBusy={setUploading}
        />
        <div className="grid gap-4 sm:grid-cols-2">
          <DatePicker
            label={t('day', 'Day')}
            disabled={isOut}
            value={fields.day}
            onChange={(next) => plan({ day: next })}
            problem={told(problems.time)}
          />
          <TimeField
            label={t('time', 'Time')}
            disabled={isOut}
            value={fields.time}
            onChange={(time) => plan({ time })}
            help={Intl.DateTimeFormat().resolvedOptions().timeZone}
          />
        </div>
        {!isOut && (
          <Checkbox
            label={t('publishThen', 'Publish at this time')}
            help={at && isPast(at) ? t('publishNow', 'This time has passed. The post is published at once') : undefined}
            value={fields.isScheduled}
            onChange={(isScheduled) => change({ isScheduled })}
          />
        )}
      </div>
      {isConnecting && <ConnectDialog accounts={[]} onClose={() => setConnecting(false)} />}
    </Dialog>
  )
}

type AccountProps = {
  accounts: SocialAccount[]
  value: string
  isOut: boolean
  problem?: string
  onChange: (chosen: { account_id: string; platform: string }) => void
  onConnect: () => void
}

/** Where a post is published. It can be written before there is any account. */
function AccountField({ accounts, value: chosen, isOut, problem, onChange, onConnect }: AccountProps) {
  const { t } = useTranslation('planner')
  if (accounts.length === 0) {
    return (
      <p className="flex flex-wrap items-center gap-2 text-sm text-muted-foreground">
        <span className="min-w-0 flex-1">
          {t('connectLater', 'No account is connected yet. Write your post now, and connect one to publish it.')}
        </span>
        <Button size="sm" icon={Link2} onClick={onConnect}>
          {t('common:connect', 'Connect')}
        </Button>
      </p>
    )
  }
  return (
    <Select
      label={t('account', 'Account')}
      disabled={isOut}
      options={accounts.map(({ id: value, name, platform, is_connected }) => ({
        value,
        label: name,
        note: is_connected ? (platforms[platform ?? ''] ?? platform) : t('gone', 'No longer connected'),
      }))}
      value={chosen}
      onChange={(account_id) =>
        onChange({ account_id, platform: accounts.find((one) => one.id === account_id)?.platform ?? 'twitter' })
      }
      problem={problem}
    />
  )
}

type PicturesProps = Parameters<typeof ProductPictures>[0] & { isOut: boolean; problem?: string }

/** What is shown with a post, and cannot be changed any more once it is out. */
function Pictures({ isOut, problem, ...field }: PicturesProps) {
  const { t } = useTranslation('planner')
  if (isOut && field.pictures.length === 0) return null
  return (
    <div>
      <span className="mb-1 block text-sm font-medium">{t('pictures', 'Pictures')}</span>
      {isOut ? (
        <span className="flex flex-wrap gap-3">
          {field.pictures.map((address) => (
            <img key={address} src={address} alt="" className="size-20 rounded-md border object-cover" />
          ))}
        </span>
      ) : (
        <ProductPictures {...field} />
      )}
      {problem && (
        <p role="alert" className="mt-1 text-xs text-red-text">
          {problem}
        </p>
      )}
    </div>
  )
}
