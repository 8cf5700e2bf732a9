import { definitionsVersion } from 'markdown/writers';

/** Asks the typesetting engine once about each name. One process writes many notes, and each may define the name anew. */
export function askOnce<Answer>(ask: (name: string) => Answer): (name: string) => Answer {
  const answers = new Map<string, Answer>();
  let version = -1;
  return (name) => {
    if (version !== definitionsVersion()) answers.clear();
    version = definitionsVersion();
    const answer = answers.get(name) ?? ask(name);
    answers.set(name, answer);
    return answer;
  };
}
