import { afterEach, describe, expect, it } from 'vitest'
import { files } from './files'
import { leavePhone, playPhone } from '#/testing/recording'

afterEach(leavePhone)

describe.each(['phone', 'browser'])('files in a %s', (place) => {
  const device = () => {
    if (place === 'phone') playPhone()
    return files()
  }

  it('keeps texts in directories that it makes on the way', async () => {
    const its = device()
    expect(await its.exists('Forms/1')).toBe(false)
    await its.writeText('Forms/1/a.jpg', 'A')
    expect(await its.exists('Forms/1')).toBe(true)
    expect(await its.readText('Forms/1/a.jpg')).toBe('A')
    await expect(its.readText('Forms/1/b.jpg')).rejects.toThrow()
  })

  it('copies, moves and removes, and nothing beside', async () => {
    const its = device()
    await its.writeText('Forms/1/a.jpg', 'A')
    await its.writeText('Forms/12/b.jpg', 'B')
    await its.copy('Forms/1/a.jpg', 'New/1/a.jpg')
    await its.removeDirectory('Forms/1')
    expect(await its.exists('Forms/1/a.jpg')).toBe(false)
    expect(await its.readText('Forms/12/b.jpg')).toBe('B')
    await its.rename('New', 'Dockets')
    expect(await its.readText('Dockets/1/a.jpg')).toBe('A')
    expect(await its.exists('New')).toBe(false)
    await its.makeDirectory('Dockets')
    await its.removeDirectory('Never')
  })
})
