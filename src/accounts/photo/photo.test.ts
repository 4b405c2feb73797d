/*
 * Checks the photo code from file validation to the editor's states. Small tables cover the pure
 * helpers. The upload and removal tests run a real Supabase client over a fake `fetch`, so they
 * can assert which requests leave the client and in what order, while image processing is replaced
 * by a stub. The editor tests go one level higher: they replace upload and removal with mocks and
 * follow the snapshots through failure, retry and cancel.
 */
import { AuthError, createClient } from '@supabase/supabase-js'
import { beforeEach, expect, test, vi } from 'vitest'
import { avatarUrlFromAuthUser } from '../session/authUser'
import { classifyStorageError } from './classifyStorageError'
import { dataUrlToFile } from './pickAvatarPhoto'
import { fitWithin, type ProcessedAvatarImage } from './processAvatarImage'
import { createProfilePhotoEditor } from './profilePhotoEditor'
import { removeAvatar } from './removeAvatar'
import { rotatedBox } from './renderCroppedAvatar'
import { type AvatarUploadResult, buildAvatarObjectPath, uploadAvatar } from './uploadAvatar'
import { AVATAR_MAX_INPUT_BYTES, validateAvatarFile } from './validateAvatarFile'

// `logFailure` warns on each failed upload, which would clutter the output. `void` matters: Vitest
// runs a function returned from `beforeEach` as cleanup, and the spy is a function.
beforeEach(() => void vi.spyOn(console, 'warn').mockImplementation(() => {}))

// The size limit is inclusive and the type is compared without regard to case. A file with neither
// size nor type counts as empty, so the size check has to win over the type check.
test.each([
  [{ size: AVATAR_MAX_INPUT_BYTES, type: 'IMAGE/PNG' }, undefined],
  [{ size: AVATAR_MAX_INPUT_BYTES + 1, type: 'image/png' }, 'TOO_LARGE'],
  [{ size: 5, type: 'image/gif' }, 'UNSUPPORTED_TYPE'],
  [{ size: 5, type: 'application/pdf' }, 'NOT_AN_IMAGE'],
  [{ size: 5, type: '' }, 'NOT_AN_IMAGE'],
  [{ size: 0, type: '' }, 'EMPTY'],
  [null, 'EMPTY'],
])('the file %o is rejected with %s', (file, reason) => {
  const validation = validateAvatarFile(file)
  expect(validation.ok ? undefined : validation.reason).toBe(reason)
})

// The fourth text mentions both a policy and a timeout, and the policy must win. The empty text
// matters because `uploadFile` returns '' for an error without a message, which is still a
// failure.
test.each([
  ['new row violates row-level security', 'POLICY_MISSING'],
  ['Payload too large', 'TOO_LARGE_AT_STORAGE'],
  ['Failed to fetch', 'NETWORK_FAILED'],
  ['policy lookup: timeout', 'POLICY_MISSING'],
  ['', 'STORAGE_FAILED'],
])('the storage error "%s" is classified as %s', (text, reason) => expect(classifyStorageError(text)).toBe(reason))

test('photos are never enlarged, and the bounding box of a rotated photo is correct', () => {
  // The ratio is 1024 / 4000 = 0.256, and 3000 * 0.256 = 768.
  expect(fitWithin(4000, 3000, 1024)).toEqual({ width: 1024, height: 768 })
  expect(fitWithin(300, 200, 1024)).toEqual({ width: 300, height: 200 })
  // The short side would be 2 * 1024 / 9000, about 0.23, which rounds to 0. It is raised to 1
  // because a canvas without height cannot be encoded.
  expect(fitWithin(9000, 2, 1024)).toEqual({ width: 1024, height: 1 })
  expect(rotatedBox(1600, 1200, 90)).toEqual({ width: 1200, height: 1600 })
  // Each side is 1000 * 0.7071 * 2, about 1414.2, and is rounded down.
  expect(rotatedBox(1000, 1000, 45)).toEqual({ width: 1414, height: 1414 })
})

test('the file path is inside the player’s folder', () => {
  // Fixed time and randomness make the name predictable: 2 ** -28 * 2 ** 32 is 16, which is 10 in
  // hexadecimal, padded to eight digits.
  const path = (userId: string) => buildAvatarObjectPath({ userId, now: () => new Date(5), rand: () => 2 ** -28 })
  expect(path(' ../a_b.C-1/ ')).toBe('abC-1/avatar-5-00000010.jpg')
  // This ID is not blank, so it passes the first check, but no character survives the filter.
  // Without the second check the path would start with a slash.
  expect(() => path('../..')).toThrow('empty after sanitisation')
  expect(() => path(' ')).toThrow('userId is required')
})

test('a data URL is converted to a file, and an invalid one to undefined', async () => {
  const file = dataUrlToFile('data:image/png;base64,aGk=', 'a.png')
  expect([file?.type, await file?.text()]).toEqual(['image/png', 'hi'])
  // The first lacks the base64 marker and the last is no data URL, so the pattern rejects both.
  // The middle one matches, but `atob` throws.
  for (const invalidUrl of ['data:image/png,hi', 'data:image/png;base64,%%', 'x'])
    expect(dataUrlToFile(invalidUrl, 'a')).toBeUndefined()
})

/**
 * Keys are the HTTP method and the service, such as 'PATCH rest'. Each list holds the responses to
 * successive requests of that kind.
 */
type Answers = Record<string, [status: number, body: unknown][]>

/** A fake backend with one response for each kind of request. It records the requests. */
function backend(answers: Answers) {
  const requestedSources: string[] = []
  const fetch = async (input: RequestInfo | URL, init?: RequestInit) => {
    const [, service = ''] = /\/(storage|rest|functions)\//.exec(String(input)) ?? []
    const request = `${init?.method} ${service}`
    requestedSources.push(request)
    // Takes the next answer off the list, so an `answers` object serves one run. Requests without
    // an answer succeed with an empty object, which is why the tables list just the responses that
    // matter.
    const [status, body] = answers[request]?.shift() ?? [200, {}]
    return Response.json(body, { status })
  }
  // `asked` is the live array, so requests sent after this return still show up in it.
  return {
    asked: requestedSources,
    client: createClient('https://x.test', 'key', { global: { fetch } }),
  }
}

const file = new File(['photo'], 'a.jpg', { type: 'image/jpeg' })
/**
 * Passes the file through with fixed dimensions, so the text in `file` never has to be decoded as
 * an image.
 */
const process = async (blob: Blob): Promise<ProcessedAvatarImage> => ({
  blob,
  width: 9,
  height: 9,
  bytes: 5,
  mimeType: 'image/jpeg',
})
/**
 * 23505 is PostgreSQL's code for a unique violation. Here it means the profile appeared between
 * the empty update and the insert, so the update is expected to run once more and find the row.
 */
const duplicate = { code: '23505', message: 'duplicate key value' }

// The columns are the case name, the prepared responses, the expected outcome and the exact
// request sequence. An update that returns no rows means that there is no profile yet, which leads
// to an insert.
test.each<[string, Answers, string, string]>([
  ['saved', { 'PATCH rest': [[200, [{ id: 1 }]]] }, 'ok', 'POST storage, PATCH rest, POST functions'],
  [
    'a player without a profile gets one',
    { 'PATCH rest': [[200, []]], 'POST rest': [[201, [{ id: 1 }]]] },
    'ok',
    'POST storage, PATCH rest, POST rest, POST functions',
  ],
  [
    'another request creates the profile first',
    {
      'PATCH rest': [
        [200, []],
        [200, [{ id: 1 }]],
      ],
      'POST rest': [[409, duplicate]],
    },
    'ok',
    'POST storage, PATCH rest, POST rest, PATCH rest, POST functions',
  ],
  [
    'after a storage error the profile keeps the old photo',
    { 'POST storage': [[404, { message: 'Bucket not found' }]] },
    'BUCKET_MISSING',
    'POST storage',
  ],
  [
    'an error while updating the profile',
    { 'PATCH rest': [[400, { message: 'no' }]] },
    'PROFILE_UPDATE_FAILED',
    'POST storage, PATCH rest',
  ],
  [
    'a photo that was rejected before',
    { 'PATCH rest': [[400, { code: '23514', message: 'This photo was rejected.' }]] },
    'PHOTO_REJECTED',
    'POST storage, PATCH rest',
  ],
  [
    'more photos than can be checked in a day',
    { 'PATCH rest': [[400, { code: '23514', message: 'Only 30 photos a day can be checked.' }]] },
    'DAILY_LIMIT',
    'POST storage, PATCH rest',
  ],
])('upload: %s', async (_, answers, outcome, requests) => {
  const { client, asked } = backend(answers)
  const result = await uploadAvatar({ client, userId: 'ana', file, process })
  expect(result.ok ? 'ok' : result.reason).toBe(outcome)
  // `uploadAvatar` does not wait for the moderation request, so that request may arrive after the
  // result.
  await vi.waitFor(() => expect(asked.join(', ')).toBe(requests))
})

test('without a response the upload and the removal end with an error, and the profile does not change', async () => {
  // The fake clock must be in place before the calls below, because they start their timeouts on
  // it.
  vi.useFakeTimers()
  const requestedUrls: string[] = []
  const fetch = (input: RequestInfo | URL) => {
    requestedUrls.push(String(input))
    // Never settles, so nothing but a timeout can end the two operations.
    return new Promise<never>(() => {})
  }
  const client = createClient('https://x.test', 'key', { global: { fetch } })
  const upload = uploadAvatar({ client, userId: 'ana', file, process })
  const removal = removeAvatar(() => client, 'ana', null)
  // Equals `UPLOAD_TIMEOUT_MS`, the upload's own limit. The async variant lets promise callbacks
  // run between timers.
  await vi.advanceTimersByTimeAsync(90_000)
  vi.useRealTimers()
  expect(await upload).toMatchObject({ ok: false, reason: 'NETWORK_FAILED' })
  expect(await removal).toMatchObject({ ok: false })
  // One request is the storage upload, the other the removal's profile update. A third would mean
  // that the upload went on to the profile after its timeout.
  expect(requestedUrls).toHaveLength(2)
})

test('an unreadable photo is not uploaded', async () => {
  const { client, asked } = backend({})
  const refuse = () => Promise.reject(new Error('Could not decode'))
  const result = await uploadAvatar({ client, userId: 'ana', file, process: refuse })
  expect(result).toEqual({ ok: false, reason: 'PROCESS_FAILED', message: 'Could not decode' })
  expect(asked).toEqual([])
})

test('removing a photo fails if no row was updated, and the file is kept', async () => {
  // The query must be cut off to get the storage path `ana/a.jpg`.
  const url = 'https://x.test/storage/v1/object/public/avatars/ana/a.jpg?v=1'
  const refusingBackend = backend({ 'PATCH rest': [[200, []]] })
  expect(await removeAvatar(() => refusingBackend.client, 'ana', url)).toEqual({ ok: false, message: 'Remove failed.' })
  expect(refusingBackend.asked).toEqual(['PATCH rest'])
  const workingBackend = backend({ 'PATCH rest': [[200, [{ id: 1 }]]] })
  expect(await removeAvatar(() => workingBackend.client, 'ana', url)).toEqual({ ok: true })
  // The file is deleted without being awaited, after the profile has been updated.
  await vi.waitFor(() => expect(workingBackend.asked).toEqual(['PATCH rest', 'DELETE storage']))
})

test('a photo is not removed if the provider’s photo cannot be hidden', async () => {
  // This backend would accept every request, so an empty `asked` shows that the removal stopped by
  // itself.
  const { client, asked } = backend({})
  const updateUser = vi.spyOn(client.auth, 'updateUser')
  updateUser.mockResolvedValueOnce({ data: { user: null }, error: new AuthError('no') })
  expect(await removeAvatar(() => client, 'ana', null, true)).toEqual({ ok: false, message: 'no' })
  expect(asked).toEqual([])
  // Reuses the metadata that was really sent, to check that merging it into the user hides the
  // provider's picture. If there had been no call, `data` would be undefined and the last
  // expectation would fail.
  const [{ data }] = updateUser.mock.calls[0] ?? [{}]
  const pictureUrl = 'https://pictures.example/a.png'
  expect(avatarUrlFromAuthUser({ id: '1', user_metadata: { picture: pictureUrl } })).toBe(pictureUrl)
  expect(avatarUrlFromAuthUser({ id: '1', user_metadata: { picture: pictureUrl, ...data } })).toBeNull()
})

/**
 * All services succeed by default; a test overrides single calls to provoke a failure.
 */
function openEditor() {
  const saved: AvatarUploadResult = { ok: true, publicUrl: 'new.jpg', objectPath: '', bytes: 1, width: 1, height: 1 }
  const services = {
    canReadPhotos: vi.fn(() => true),
    upload: vi.fn(async (_: File): Promise<AvatarUploadResult> => saved),
    remove: vi.fn(async (): Promise<{ ok: true } | { ok: false; message: string }> => ({ ok: true })),
    show: vi.fn(),
  }
  return { ...services, editor: createProfilePhotoEditor(services) }
}

test('after a failed upload the cropped photo can be uploaded again', async () => {
  const { editor, upload, show } = openEditor()
  upload.mockRejectedValueOnce(new Error('gone'))
  editor.edit()
  editor.pickFile(file)
  expect(editor.getSnapshot()).toMatchObject({ phase: 'processing', sheetOpen: false, cropFile: file })
  // Resolves although the upload rejects, because the editor turns the exception into an error
  // state.
  await editor.saveCrop(file)
  expect(editor.getSnapshot()).toMatchObject({ phase: 'error', failureReason: 'STORAGE_FAILED', failureDetail: 'gone' })
  expect(show).not.toHaveBeenCalled()
  await editor.save()
  expect(upload).toHaveBeenLastCalledWith(file)
  expect(show).toHaveBeenCalledWith('new.jpg')
  expect(editor.getSnapshot()).toMatchObject({ phase: 'success', pendingFile: null, previewUrl: null })
})

test('if the browser returns random pixels, no photo is uploaded', async () => {
  const { editor, canReadPhotos, upload } = openEditor()
  canReadPhotos.mockReturnValue(false)
  // The methods are called detached from the editor, which works because they use closures instead
  // of `this`.
  for (const pick of [editor.pickFile, editor.pickDirectly]) {
    pick(file)
    expect(editor.getSnapshot()).toMatchObject({ failureReason: 'CANVAS_BLOCKED', cropFile: null })
    // Returns without uploading, since the refused file never became pending.
    await editor.save()
  }
  expect(upload).not.toHaveBeenCalled()
})

test('cancelling the next crop discards the unsaved photo', async () => {
  const { editor, upload } = openEditor()
  upload.mockRejectedValueOnce(new Error('gone'))
  await editor.saveCrop(file)
  editor.edit()
  editor.closeSheet()
  expect(editor.getSnapshot()).toMatchObject({ phase: 'ready', pendingFile: file })
  editor.edit()
  // Picking a new file already drops the pending one, before the crop dialog is confirmed.
  // Cancelling therefore leaves nothing to save.
  editor.pickFile(file)
  editor.cancelCrop()
  expect(editor.getSnapshot()).toMatchObject({ phase: 'idle', pendingFile: null, previewUrl: null })
})

test('a failed removal shows an error and keeps the photo', async () => {
  const { editor, remove, show } = openEditor()
  remove.mockResolvedValueOnce({ ok: false, message: 'no' })
  await editor.remove()
  expect(editor.getSnapshot().statusText).toBe("Couldn't remove the photo. Try again.")
  expect(show).not.toHaveBeenCalled()
  await editor.remove()
  expect(show).toHaveBeenCalledWith(null)
  expect(editor.getSnapshot().phase).toBe('idle')
})
