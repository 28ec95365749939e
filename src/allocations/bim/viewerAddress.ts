const PREFIX = 'urn:adsk.wipprod:fs.file:vf.'

const encode = (text: string) => btoa(text).replace(/=+$/, '')

/** "…?version=3" is version 3. */
export const versionIn = (latestVersion: string): string | undefined => latestVersion.split('=')[1]

/** What the viewer calls one version of a document. */
export const buildViewerUrn = (documentId: string, version: string): string =>
  `urn:${encode(PREFIX + documentId)}_${encode(`version=${version}`)}`
