/*
 * Holds the fields of the sign-up and the rules for moving on. The address and the terms open the
 * first step, the username and the password pair complete it, and the messages explain what is in
 * the way. Usernames are normalized before each check, so messages and acceptance judge the same
 * text.
 */
import { SHORTEST_PASSWORD } from './passwordStrength';
import { normalizeUsername, usernameMessage } from './username';

export interface SignUpForm {
  email: string;
  termsAccepted: boolean;
  username: string;
  password: string;
  confirmation: string;
}

export const EMPTY_SIGN_UP_FORM: SignUpForm = {
  email: '',
  termsAccepted: false,
  username: '',
  password: '',
  confirmation: '',
};

export const canStartSignUp = ({ email, termsAccepted }: SignUpForm): boolean => email.includes('@') && termsAccepted;

export function canCompleteSignUp({ username, password, confirmation }: SignUpForm): boolean {
  const name = normalizeUsername(username);
  // The empty name needs its own check, since it yields no message and would pass otherwise. The
  // password is compared as typed, without trimming.
  return name !== '' && !usernameMessage(name) && password.length >= SHORTEST_PASSWORD && password === confirmation;
}

/** What is wrong with each field so far. An empty field has nothing wrong yet. */
export const signUpMessages = ({ username, password, confirmation }: SignUpForm) => ({
  username: usernameMessage(normalizeUsername(username)),
  password:
    password !== '' && password.length < SHORTEST_PASSWORD
      ? `Password should be at least ${SHORTEST_PASSWORD} characters.`
      : '',
  confirmation: confirmation !== '' && confirmation !== password ? 'Passwords do not match.' : '',
});
