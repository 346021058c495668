import { useQueryClient } from '@tanstack/react-query'
import { useCallback, useMemo, useState } from 'react'
import type { AdProgramSpec } from '~/packages/core/marketing/programs/adProgramSpec'
import type { GeneratedAdProgram } from '~/packages/core/marketing/programs/generatedProgram'
import { backendClient } from '~/packages/db/backendClient'
import type { Json } from '~/packages/db/database.types'
import { jsonObject } from '~/packages/db/jsonObject'
import { createFieldSaver, type SavedState } from '~/modules/growth/services/createFieldSaver'
import { useFieldSaver } from '~/modules/growth/services/useFieldSaver'
import { generatedOf, type Program } from '~/modules/marketing/ads/programs/programsData'

const lists = ['ad-campaign-programs', 'ad-program-spec-current']

/** What somebody has typed since the builder was opened, by section; colleagues keep theirs in the others. */
type Edits = Partial<AdProgramSpec> & { name?: string; generated?: GeneratedAdProgram }

function sectionsOf(edits: Edits): Partial<AdProgramSpec> {
  const sections = { ...edits }
  delete sections.name
  delete sections.generated
  return sections
}

async function store(p_program_id: string, { name: p_name, generated: p_generated, ...p_sections }: Edits) {
  await backendClient.rpc('save_ad_program', { p_program_id, p_sections, p_name, p_generated }).throwOnError()
}

export type ProgramDraft = {
  spec: AdProgramSpec
  name: string
  generated: GeneratedAdProgram | undefined
  state: SavedState
  /** Takes what a section says now. It is stored by itself. */
  change: (edits: Edits) => void
  save: () => Promise<void>
}

/** A program while it is written: each change shows at once, and is stored as soon as the person rests. */
export function useProgramDraft(program: Program, stored: AdProgramSpec): ProgramDraft {
  const { id } = program
  const queryClient = useQueryClient()
  const [edits, setEdits] = useState<Edits>({})
  const [state, setState] = useState<SavedState>('saved')
  const [saver] = useState(() =>
    createFieldSaver<Edits>({
      first: {},
      tell: setState,
      async store(changes) {
        await store(id, changes)
        queryClient.setQueryData(
          ['ad-program-spec-current', id],
          (row: { spec_json: Json } | undefined) =>
            row && { ...row, spec_json: { ...jsonObject(row.spec_json), ...sectionsOf(changes) } },
        )
      },
    }),
  )
  useFieldSaver(id, saver, edits, lists)
  return {
    spec: useMemo(() => ({ ...stored, ...sectionsOf(edits) }), [stored, edits]),
    name: edits.name ?? program.name,
    generated: edits.generated ?? generatedOf(program),
    state,
    change: useCallback((changed: Edits) => setEdits((before) => ({ ...before, ...changed })), []),
    save: saver.save,
  }
}
