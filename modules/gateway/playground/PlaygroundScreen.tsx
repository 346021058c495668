/*
 * Offers seven services as tabs, with the chosen one kept in the `tab` parameter of the address,
 * so a reload or a shared link leads back to the same form. A form is mounted on its first visit
 * and from then on merely hidden by CSS, which is how its state outlives a change of tab. The
 * settings are queried once here and handed down to each form, and are undefined until they
 * arrive.
 */
import { useQuery } from '@tanstack/react-query'
import { useState } from 'react'
import { useSearchParams } from 'react-router'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { Page } from '~/shared/ui/Page'
import { classes } from '~/shared/ui/classes'
import { Tabs } from '~/shared/ui/Tabs'
import { gatewaySettingsQuery } from '~/modules/gateway/gatewayData'
import { TokenSwitcher } from '~/modules/gateway/TokenSwitcher'
import { BatchBench } from './BatchBench'
import { ChatBench } from './ChatBench'
import { EmbeddingsBench } from './EmbeddingsBench'
import { SongBench } from './SongBench'
import { SpeechBench } from './SpeechBench'
import { TranscriptionBench } from './TranscriptionBench'
import { VoiceAgentBench } from './VoiceAgentBench'

const benches = {
  chat: ChatBench,
  speech: SpeechBench,
  transcription: TranscriptionBench,
  embeddings: EmbeddingsBench,
  song: SongBench,
  batch: BatchBench,
  agent: VoiceAgentBench,
}
type Kind = keyof typeof benches

/** Where operators try the services of the gateway, one by one. */
export function PlaygroundScreen() {
  const { t } = useTranslation('gateway')
  const { data: settings } = useQuery(gatewaySettingsQuery)
  const [params, setParams] = useSearchParams()
  const asked = params.get('tab') ?? ''
  // An absent or unknown `tab` falls back to chat, which is also why choosing chat empties the
  // parameters instead of writing `tab=chat`.
  const chosen: Kind = asked in benches ? (asked as Kind) : 'chat'
  const [opened, setOpened] = useState<Kind[]>([chosen])
  // Forms begin with examples in the reader's language, whose texts may come after the page.
  const example = t('examples.song', 'A night shift at the kiln, and the first light in the yard')
  // Setting state while rendering makes React render again at once, before the children. The
  // `includes` check ends the loop: opening speech after chat gives ['chat', 'speech'], and the
  // next pass adds nothing.
  if (!opened.includes(chosen)) setOpened([...opened, chosen])
  return (
    <Page title={t('nav:gatewayPlayground', 'Playground')} ground="sheet" scrolls={false} actions={<TokenSwitcher />}>
      <Tabs
        isPageWide
        label={t('playground.services', 'Services')}
        tabs={[
          { value: 'chat', label: t('kinds.chat', 'Chat') },
          { value: 'speech', label: t('kinds.speech', 'Speech') },
          { value: 'transcription', label: t('kinds.transcription', 'Transcription') },
          { value: 'embeddings', label: t('kinds.embeddings', 'Embeddings') },
          { value: 'song', label: t('kinds.song', 'Song text') },
          { value: 'batch', label: t('kinds.batch', 'Batch') },
          { value: 'agent', label: t('kinds.agent', 'Voice agent') },
        ]}
        value={chosen}
        onChange={(tab) => setParams(tab === 'chat' ? {} : { tab })}
      />
      {/* What was typed and what came stay while one is at another service. */}
      {opened.map((kind) => {
        // The inner key is the translated example, so when the language's texts arrive the form
        // mounts afresh and its initial state picks them up; whatever was typed before that is
        // dropped.
        const Bench = benches[kind]
        return (
          <div key={kind} className={classes('min-h-0 flex-1 flex-col', kind === chosen ? 'flex' : 'hidden')}>
            <Bench key={example} settings={settings} />
          </div>
        )
      })}
    </Page>
  )
}
