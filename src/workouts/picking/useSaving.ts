import { useCallback, useEffect, useRef, useState } from 'react';
import { useFocusEffect } from 'expo-router';

import { refusalText } from '@/core/apiError';
import { ApiRequestError, isEndedBySession } from '@/core/client';
import { appAlert } from '@/shell/dialog/appAlert';

import { createExerciseSaver, type ExerciseToSave } from './exerciseSaver';

function reasonOf(error: unknown): string {
  const detail = error instanceof ApiRequestError ? refusalText(error, 'detail') : undefined;
  return detail ?? 'Failed to save exercise';
}

/**
 * Saves an exercise while the screen shows how far it is, and calls `onSaved` once the screen is in front. It goes on
 * for who leaves the screen meanwhile: they stay where they went, and only hear of a failure.
 */
export function useSaving(onSaved: (exerciseId: string) => void) {
  const [saveExercise] = useState(createExerciseSaver);
  const [isSaving, setIsSaving] = useState(false);
  const [progress, setProgress] = useState(0);
  const [status, setStatus] = useState('');
  const [problem, setProblem] = useState('');
  const [savedId, setSavedId] = useState<string>();

  const isOpen = useRef(true);
  useEffect(() => {
    isOpen.current = true;
    return () => {
      isOpen.current = false;
    };
  }, []);
  useFocusEffect(
    useCallback(() => {
      if (savedId !== undefined) onSaved(savedId);
    }, [savedId, onSaved]),
  );

  const save = async (exercise: Omit<ExerciseToSave, 'onStatus' | 'onProgress'>) => {
    setIsSaving(true);
    setProgress(0);
    setProblem('');
    try {
      setSavedId(await saveExercise({ ...exercise, onStatus: setStatus, onProgress: setProgress }));
    } catch (error) {
      console.warn('Failed to save exercise', error);
      if (isOpen.current) setProblem(reasonOf(error));
      else if (!isEndedBySession(error)) appAlert(reasonOf(error), exercise.name);
      setIsSaving(false);
      setStatus('');
    }
  };
  return { save, isSaving, progress, status, problem };
}
