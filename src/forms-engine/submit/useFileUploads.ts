import { useCallback, useState } from 'react'

/** Whether any field still uploads: nothing leaves the form without its files. */
export function useFileUploads() {
  const [uploads, setUploads] = useState<ReadonlySet<string>>(new Set())
  const updateFileUploadMap = useCallback((key: string, isUploading: boolean) => {
    setUploads((before) => {
      if (before.has(key) === isUploading) return before
      return new Set(isUploading ? [...before, key] : [...before].filter((other) => other !== key))
    })
  }, [])
  return { isUploading: uploads.size > 0, updateFileUploadMap }
}
