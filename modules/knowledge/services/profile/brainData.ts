/*
 * Loads the files that describe a business to the AI and writes them anew from its profile.
 * Loading finds them in the index, joins their blocks into text and picks out the blocks that do
 * not match the profile's own lines. The ids of those blocks are what saveBrainFiles expects as
 * ownBlocks, and it passes them on as the ones to keep. A caller therefore has to load before it
 * saves, or the additions are not named.
 */
import { queryOptions } from '@tanstack/react-query'
import { translations } from '~/packages/core/translations'
import type { AnswerOf } from '~/packages/db/answerOf'
import { backendClient } from '~/packages/db/backendClient'
import { jsonObject, jsonText, type JsonObject } from '~/packages/db/jsonObject'
import {
  blocksOf,
  type BrainFile,
  brainFileNames,
  type BrainProfile,
  profileLines,
} from '~/modules/knowledge/services/profile/brainFiles'

/**
 * Both the search in the index and the question about pages open to AI filter by this value, so
 * files stored under another one would not be found.
 */
const source = 'ai_brain_setup'
/**
 * Serves twice: for the mark before a line, and as the list of types that count as text besides
 * paragraphs.
 */
const prefixes: Record<string, string> = {
  heading1: '# ',
  heading2: '## ',
  heading3: '### ',
  bullet_list: '- ',
  numbered_list: '1. ',
}

/** What people have added to the files by hand. */
type OwnBlocks = Partial<Record<BrainFile, string[]>>
type Indexed = { entity_id: string; folder_id: string | null; title: string | null }

/**
 * The cast checks nothing, as a title can be anything; loadBrainFiles compares the name with
 * brainFileNames before using it as a key.
 */
const nameOf = ({ title }: Indexed) => (title ?? '').replace(/\.md$/, '') as BrainFile

/** What stands in a file that was never a page. One that cannot be read counts as missing. */
async function readStored(workspaceId: string, { entity_id }: Indexed): Promise<string> {
  const { data } = await backendClient.storage.from('documents').download(`${workspaceId}/${entity_id}`)
  return (await data?.text()) ?? ''
}

/** The four files in which the AI finds the business, by two questions. A failed read is no empty profile. */
async function loadBrainFiles(workspaceId: string, signal: AbortSignal) {
  const { data: rows } = await backendClient
    .from('rag_indexed_documents')
    .select('entity_id, folder_id, title')
    .eq('workspace_id', workspaceId)
    .eq('metadata->>source', source)
    .abortSignal(signal)
    .throwOnError()
  const files = rows.filter((row) => brainFileNames.includes(nameOf(row)))
  const contents: Partial<Record<BrainFile, string>> = {}
  const ownBlocks: OwnBlocks = {}
  // Without files there are no blocks to ask for, so the second question is spared.
  if (files.length === 0) return { isSetUp: false, brainFolderId: null, fileContents: contents, ownBlocks }
  const { data: blocks } = await backendClient
    .from('blocks')
    .select('id, page_id, block_type, content')
    .in(
      'page_id',
      files.map(({ entity_id }) => entity_id),
    )
    .order('sort_order')
    .abortSignal(signal)
    .throwOnError()
  for (const file of files) {
    const written = blocks
      .filter(({ page_id }) => page_id === file.entity_id)
      .map(({ id, block_type, content }) => {
        const words = typeof content === 'string' ? content : jsonText(jsonObject(content).text)
        const isText = block_type === 'paragraph' || (block_type ?? '') in prefixes
        // An empty block keeps its place with an empty line, because the result of profileLines is
        // read by position further down.
        return { id, isText, line: words ? (prefixes[block_type ?? ''] ?? '') + words : '' }
      })
    const lines = written.flatMap(({ line }) => line || [])
    const isOfProfile = profileLines(
      nameOf(file),
      written.map(({ line }) => line),
    )
    // A block is somebody's own if it is no text, or if profileLines does not count its line as
    // the profile's. The positions must agree, so nothing may be filtered out of written before
    // this.
    ownBlocks[nameOf(file)] = written.filter(({ isText }, at) => !isText || !isOfProfile[at]).map(({ id }) => id)
    // Where no block holds words, the text comes from the stored file instead.
    contents[nameOf(file)] = lines.length > 0 ? lines.join('\n') : await readStored(workspaceId, file)
  }
  return { isSetUp: true, brainFolderId: files[0]?.folder_id ?? null, fileContents: contents, ownBlocks }
}

export const brainFilesQuery = (workspaceId: string) =>
  queryOptions({
    queryKey: ['brain-completeness', workspaceId],
    queryFn: ({ signal }) => loadBrainFiles(workspaceId, signal),
    enabled: workspaceId !== '',
    staleTime: 5000,
    refetchOnMount: 'always',
    refetchOnWindowFocus: false,
  })

/** Whether an AI may know what stands in the profile: people can keep its folder from it. */
export async function isProfileForAi(workspaceId: string): Promise<boolean> {
  // One page is proof enough, hence the limit. A failed read throws and does not pass for a no.
  const open = backendClient.rpc('pages_for_ai', { p_workspace_id: workspaceId }, { get: true }).select('id')
  return (await open.eq('source', source).limit(1).throwOnError()).data.length > 0
}

export type BrainFiles = AnswerOf<typeof brainFilesQuery>

/** Writes the files anew, all of them or none. What people have added to them stays below. */
export async function saveBrainFiles(
  workspaceId: string,
  profile: BrainProfile,
  files: BrainFile[],
  ownBlocks: OwnBlocks,
  setup?: JsonObject,
): Promise<void> {
  const written = files.map((name) => {
    // Each block names the one before it: three blocks a, b and c get null, a and b. The ids are
    // made here, so the whole chain is known before anything is sent.
    let after: string | null = null
    const blocks = blocksOf(name, profile).map((block) => {
      const id: string = crypto.randomUUID()
      const change = { ...block, id, after, parent_block_id: null, version: 0 }
      after = id
      return change
    })
    // A file without additions sends an empty list.
    return { name, blocks, keep: ownBlocks[name] ?? [] }
  })
  await backendClient
    .rpc('save_brain_files', {
      p_workspace_id: workspaceId,
      p_files: written,
      p_folder: translations.t('nav:businessProfile', 'Business profile'),
      ...(setup && { p_setup: setup }),
    })
    .throwOnError()
}
