import { delMany, get, getMany, keys, set, setMany } from 'idb-keyval'
import { pageStore } from './pageStore'
import { isNative } from './platform'

/**
 * Files in the app's own data directory, by path ("Forms/12/photo.jpg"). A browser keeps them in a
 * database of its own, where a directory exists as long as something is in it.
 */
export interface DeviceFiles {
  exists(path: string): Promise<boolean>
  readText(path: string): Promise<string>
  /** Makes missing directories on the way. */
  writeText(path: string, text: string): Promise<void>
  /** Copies a file byte by byte; makes missing directories on the way. */
  copy(from: string, to: string): Promise<void>
  /** Moves a file or a directory. */
  rename(from: string, to: string): Promise<void>
  makeDirectory(path: string): Promise<void>
  /** Removes a directory with all that is in it; a missing one is no error. */
  removeDirectory(path: string): Promise<void>
  /** The address at which the app's pages can load the file. */
  pageAddress(path: string): Promise<string>
}

const MISSING = 'OS-PLUG-FILE-0008'
const ALREADY_THERE = 'OS-PLUG-FILE-0010'

const hasCode = (error: unknown, code: string) => (error as { code?: string } | null)?.code === code

const parentOf = (path: string) => path.slice(0, Math.max(0, path.lastIndexOf('/')))

const load = () => import('@capacitor/filesystem')

const phoneFiles: DeviceFiles = {
  async exists(path) {
    const { Filesystem, Directory } = await load()
    try {
      await Filesystem.stat({ path, directory: Directory.Data })
      return true
    } catch (error) {
      if (hasCode(error, MISSING)) return false
      throw error
    }
  },
  async readText(path) {
    const { Filesystem, Directory, Encoding } = await load()
    const { data } = await Filesystem.readFile({ path, directory: Directory.Data, encoding: Encoding.UTF8 })
    return data as string
  },
  async writeText(path, text) {
    const { Filesystem, Directory, Encoding } = await load()
    await Filesystem.writeFile({
      path,
      data: text,
      directory: Directory.Data,
      encoding: Encoding.UTF8,
      recursive: true,
    })
  },
  async copy(from, to) {
    await phoneFiles.makeDirectory(parentOf(to))
    const { Filesystem, Directory } = await load()
    await Filesystem.copy({ from, to, directory: Directory.Data, toDirectory: Directory.Data })
  },
  async rename(from, to) {
    const { Filesystem, Directory } = await load()
    await Filesystem.rename({ from, to, directory: Directory.Data, toDirectory: Directory.Data })
  },
  async makeDirectory(path) {
    if (!path) return
    const { Filesystem, Directory } = await load()
    try {
      await Filesystem.mkdir({ path, directory: Directory.Data, recursive: true })
    } catch (error) {
      if (!hasCode(error, ALREADY_THERE)) throw error
    }
  },
  async removeDirectory(path) {
    const { Filesystem, Directory } = await load()
    try {
      await Filesystem.rmdir({ path, directory: Directory.Data, recursive: true })
    } catch (error) {
      if (!hasCode(error, MISSING)) throw error
    }
  },
  async pageAddress(path) {
    const { Filesystem, Directory } = await load()
    const { uri } = await Filesystem.getUri({ path, directory: Directory.Data })
    const { Capacitor } = await import('@capacitor/core')
    return Capacitor.convertFileSrc(uri)
  },
}

const store = pageStore('device-files', 'files')

const within = (path: string, directory: string) => path === directory || path.startsWith(`${directory}/`)

const browserPaths = async (directory: string) =>
  (await keys<string>(store)).filter((path) => within(path, directory))

const browserFiles: DeviceFiles = {
  exists: async (path) => (await browserPaths(path)).length > 0,
  async readText(path) {
    const text = await get<string>(path, store)
    if (text === undefined) throw new Error(`There is no file ${path}`)
    return text
  },
  async writeText(path, text) {
    await set(path, text, store)
  },
  copy: async (from, to) => browserFiles.writeText(to, await browserFiles.readText(from)),
  async rename(from, to) {
    const paths = await browserPaths(from)
    const texts = await getMany<string>(paths, store)
    await setMany(
      paths.map((path, place) => [to + path.slice(from.length), texts[place]]),
      store,
    )
    await delMany(paths, store)
  },
  makeDirectory: async () => undefined,
  async removeDirectory(path) {
    await delMany(await browserPaths(path), store)
  },
  async pageAddress(path) {
    const text = await browserFiles.readText(path)
    return text.startsWith('data:') ? text : URL.createObjectURL(new Blob([text]))
  },
}

/** The files of the platform that the app runs on at this moment. */
export const files = (): DeviceFiles => (isNative() ? phoneFiles : browserFiles)
