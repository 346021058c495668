type Recording = {
  /** An address that the page can load. */
  url: string
  title: string
}

/** Begins a film with a recording, and opens it in the editor. Throws where the recording can't be read. */
export async function sendRecordingToVideoEditor(
  { url, title }: Recording,
  navigate: (address: string) => void | Promise<void>,
): Promise<void> {
  const [{ filmOfRecording }, { pendingImportProject }] = await Promise.all([
    import('./importRecordingFromQuery'),
    import('./pendingImportProject'),
  ])
  pendingImportProject.current = await filmOfRecording(url, title || 'Recording')
  await navigate('/create/video-editor?import=true')
}
