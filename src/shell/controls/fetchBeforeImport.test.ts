// @vitest-environment happy-dom
import { expect, test, vi } from 'vitest'
import { fetchBeforeImport } from './fetchBeforeImport'

test('a lazy part is imported only after all its files have loaded, and can be loaded again after a failed download', async () => {
  window.downloadScript = vi
    .fn()
    .mockResolvedValueOnce('')
    .mockRejectedValueOnce(new TypeError('503'))
    .mockResolvedValue('')
  const styles = vi.fn()
  const loadPart = fetchBeforeImport(async (load, files = []) => {
    styles(files)
    return load()
  })
  const load = vi.fn(async () => 'the picker')
  const files = ['assets/picker.js', 'assets/cards.js', 'assets/picker.css']
  await expect(loadPart(load, files)).rejects.toThrow('503')
  expect(load).not.toHaveBeenCalled()
  expect(await loadPart(load, files)).toBe('the picker')
  expect(window.downloadScript).toHaveBeenCalledWith('/assets/cards.js')
  // Vite would preload scripts again, and Firefox reports an error for those that have already run.
  expect(styles.mock.calls).toEqual([[['assets/picker.css']], [['assets/picker.css']]])
})
