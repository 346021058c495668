import type { Signer } from './readSigner'

/** Where the files lie that a signer attaches. Whoever reads the envelope reads them, and nobody replaces them. */
export const attachmentFolder = ({
  workspace_id,
  envelope_id,
  id,
}: Pick<Signer, 'workspace_id' | 'envelope_id' | 'id'>) =>
  `${workspace_id}/inkvalor_envelopes/${envelope_id}/sealed/attached/${id}/`
