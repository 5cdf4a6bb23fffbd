/*
 * Checks the rules of the one active camera flow and the way from the Create sheet through the
 * recorder to the trim screen. The native camera and the router are mocked, so each test decides
 * what a recording gives and reads where the person was sent. The flow, the clip in the camera
 * store and the open dialog live in modules and outlast a test, which is why they are put back
 * before each one. Steps that the code starts without waiting for them need settle() before their
 * result can be checked.
 */
import { router } from 'expo-router';

import { resetInMemoryAccountState } from '@/core/session/viewer';
import { exerciseCamera } from '@/native/exerciseCamera';
import { storedFiles } from '@/native/files/fake';
import type { CameraRecording } from '@/native/exerciseCamera/types';
import { useDialogStore } from '@/shell/dialog/appAlert';
import { settle } from '@/testing/answers';

import { useCameraStore } from './cameraStore';
import {
  beginCameraFlow,
  closeCameraFlow,
  endCameraFlow,
  ensureCameraFlow,
  getActiveCameraFlow,
  isCameraFlowActive,
  setCameraFlowPhase,
} from './flow';
import { openRecorderFromCreateSheet, recordVideo } from './recordVideo';

jest.mock('@/native/exerciseCamera', () => ({ exerciseCamera: { openTrenixCamera: jest.fn() } }));
jest.mock('expo-router', () => ({ router: { push: jest.fn() } }));

const openCamera = jest.mocked(exerciseCamera.openTrenixCamera);
const recording = { uri: 'video', durationMs: 8000, thumbnailUri: 'poster' };
const failure = (message: string, code?: string) => Object.assign(new Error(message), { code });
const { reset } = useCameraStore.getState();

// clearAllMocks forgets the calls but keeps the answers given to a mock, so a test that opens the
// camera sets its own answer. A flow left active would make the next beginCameraFlow give null.
beforeEach(() => {
  jest.clearAllMocks();
  endCameraFlow();
  reset();
  useDialogStore.getState().close();
});

describe('a camera flow', () => {
  it('is the only one until it has ended', () => {
    // The time 5 is passed in to make the id predictable. The number behind it counts on through
    // all the tests, so only its form is checked.
    const first = beginCameraFlow('/workouts', 5)!;
    expect(first).toEqual({ id: expect.stringMatching(/^camera-5-\d+$/), phase: 'opening', returnTo: '/workouts' });
    expect(beginCameraFlow('/feed')).toBeNull();
    expect(ensureCameraFlow('/feed')).toEqual(first);

    // The caller holds a copy, so changing it must not reach the active flow.
    first.returnTo = 'changed';
    expect(getActiveCameraFlow()?.returnTo).toBe('/workouts');

    // An id that isn't the active one changes nothing, so a late answer for an ended flow can't
    // touch its successor.
    expect(endCameraFlow('another')).toBeNull();
    expect(setCameraFlowPhase('another', 'editing')).toBe(false);
    expect(setCameraFlowPhase(first.id, 'editing')).toBe(true);
    expect(endCameraFlow()).toMatchObject({ id: first.id, phase: 'editing' });
    // The time is 5 again, and only the running number keeps the two ids apart.
    expect(beginCameraFlow('/feed', 5)?.id).not.toBe(first.id);
  });

  // The path is trimmed before it is judged. The check is for the beginning "/camera", so
  // "/cameras" leads home as well.
  it.each([
    [' /workouts ', '/workouts'],
    ['  ', '/home'],
    ['/camera/trim', '/home'],
    ['/cameras', '/home'],
  ])('that began at "%s" returns to %s', (path, returnTo) => {
    expect(beginCameraFlow(path)?.returnTo).toBe(returnTo);
  });

  it('closes to where it began, or one step back without one', () => {
    // canGoBack answers true at first, so that without a flow the first choice is one step back.
    const leave = { dismissTo: jest.fn(), back: jest.fn(), replace: jest.fn(), canGoBack: jest.fn(() => true) };
    useCameraStore.getState().setOriginalVideo('video', 8);
    beginCameraFlow('/workouts');
    closeCameraFlow(leave, reset);
    expect(leave.dismissTo).toHaveBeenCalledWith('/workouts');
    expect([getActiveCameraFlow(), useCameraStore.getState().originalVideoUri]).toEqual([null, null]);

    // The flow is gone after the first closing, so this call has no path to return to and goes
    // back. Once canGoBack is false, the next one replaces the screen with home.
    closeCameraFlow(leave, reset);
    expect(leave.back).toHaveBeenCalledTimes(1);
    leave.canGoBack.mockReturnValue(false);
    closeCameraFlow(leave, reset);
    expect(leave.replace).toHaveBeenCalledWith('/home');
  });
});

describe('"Record Video" of the Create sheet', () => {
  it('takes the recording to the trim screen', async () => {
    // The recorder tells 8000 milliseconds, which the store has as 8 seconds, with the whole video
    // as the first selection.
    openCamera.mockResolvedValue(recording);
    await openRecorderFromCreateSheet('/workouts');
    expect(useCameraStore.getState()).toMatchObject({
      originalVideoUri: 'video',
      originalThumbnailUri: 'poster',
      duration: 8,
      startSec: 0,
      endSec: 8,
    });
    expect(getActiveCameraFlow()).toMatchObject({ phase: 'editing', returnTo: '/workouts' });
    expect(router.push).toHaveBeenCalledWith('/camera/trim');
  });

  it('offers an unfinished recording, which the device keeps, and deletes it for a new one', async () => {
    storedFiles.set('old', new Uint8Array());
    useCameraStore.getState().setOriginalVideo('old', 8);
    useCameraStore.getState().setTexts({ title: 'Squat' });
    // Memory is emptied here, so the offer depends on load() finding the clip again.
    resetInMemoryAccountState();
    // Opens the sheet's recorder, takes the dialog's buttons before closing it, and presses the
    // one with this text. The handler for a new recording doesn't hand back its promise, so
    // settle() lets that work finish.
    const choose = async (text: string) => {
      await openRecorderFromCreateSheet('/workouts');
      const { config, close } = useDialogStore.getState();
      close();
      config!.buttons.find((button) => button.text === text)!.onPress!();
      await settle();
    };
    await choose('Continue');
    expect(router.push).toHaveBeenCalledWith('/camera/trim');
    expect(useCameraStore.getState()).toMatchObject({ originalVideoUri: 'old', title: 'Squat' });

    // "Continue" has begun a flow. While it is active no dialog is offered, so it must end before
    // the second choice.
    endCameraFlow();
    openCamera.mockResolvedValue(recording);
    await choose('Discard it and record');
    expect([storedFiles.has('old'), useCameraStore.getState().originalVideoUri]).toEqual([false, 'video']);
    expect(useCameraStore.getState().title).toBe('');
  });

  it('has the former recording until there is another one', async () => {
    storedFiles.set('old', new Uint8Array());
    useCameraStore.getState().setOriginalVideo('old', 8);
    const session = beginCameraFlow('/workouts')!;
    // The first opening is cancelled and the second one gives a recording.
    openCamera.mockRejectedValueOnce(failure('Closed', 'E_CANCELLED')).mockResolvedValue(recording);
    await expect(recordVideo(session)).rejects.toThrow('Closed');
    // recordVideo puts the former clip aside before the camera opens, but deletes its files only
    // once a new recording is in the store. After a cancelled recording it can therefore still be
    // loaded.
    expect([await useCameraStore.getState().load(), storedFiles.has('old')]).toEqual([true, true]);
    // The same session serves again, because recordVideo leaves the flow active when it fails;
    // ending it is up to its caller.
    await recordVideo(session);
    await settle();
    expect([useCameraStore.getState().originalVideoUri, storedFiles.has('old')]).toEqual(['video', false]);
  });

  // The two codes end the flow without a dialog, hence no message. Other failures show their own
  // message, or the general one if theirs is empty.
  it.each([
    [failure('Closed', 'E_CANCELLED'), undefined],
    [failure('Open', 'E_CAMERA_ALREADY_OPEN'), undefined],
    [failure('The camera is broken.'), 'The camera is broken.'],
    [failure(''), 'Failed to open camera'],
  ])('ends the flow after %s', async (error, message) => {
    openCamera.mockRejectedValue(error);
    await openRecorderFromCreateSheet('/workouts');
    expect([getActiveCameraFlow(), useDialogStore.getState().config?.message]).toEqual([null, message]);
    expect(router.push).not.toHaveBeenCalled();
  });

  it('opens one recorder for a double tap', async () => {
    // A promise that never settles keeps the first recorder open for the whole test.
    openCamera.mockReturnValue(new Promise(() => {}));
    void openRecorderFromCreateSheet('/workouts');
    // Both calls find no active flow, since the first is still waiting for load(). What stops the
    // second is beginCameraFlow, which gives it null.
    void openRecorderFromCreateSheet('/workouts');
    await settle();
    expect(openCamera).toHaveBeenCalledTimes(1);
  });

  it('drops what the former viewer recorded', async () => {
    let finish!: (recorded: CameraRecording) => void;
    // The test keeps the resolver, so the recording can arrive after the viewer has changed.
    openCamera.mockReturnValue(new Promise((resolve) => (finish = resolve)));
    const recorded = openRecorderFromCreateSheet('/workouts');
    await settle();
    const { id } = getActiveCameraFlow()!;
    // The account reset ends the flow while the camera is still open. recordVideo then finds its
    // id inactive and gives false, so nothing is stored and no screen opens.
    resetInMemoryAccountState();
    expect(isCameraFlowActive(id)).toBe(false);
    finish(recording);
    await recorded;
    expect(useCameraStore.getState().originalVideoUri).toBeNull();
    expect(router.push).not.toHaveBeenCalled();
  });
});
