import { type ReactNode, useEffect, useState } from 'react';
import { Button } from '../buttons/button';
import { Dialog, DialogButtons, DialogQuestion } from './dialog';

export interface Question {
  title: ReactNode;
  text?: ReactNode;
  /** Label of the button that answers yes. */
  accept: string;
  reject: string;
  /** The answer yes deletes something. */
  danger?: boolean;
}

let ask: ((question: Question) => Promise<boolean>) | undefined;

/** Asks one yes-or-no question; dismissing it means no. */
export const confirm = (question: Question) => ask?.(question) ?? Promise.resolve(false);

interface Asked extends Question {
  answer: (yes: boolean) => void;
}

export function ConfirmHost() {
  const [asked, setAsked] = useState<Asked[]>([]);
  useEffect(() => {
    ask = (question) => new Promise((answer) => setAsked((before) => [...before, { ...question, answer }]));
    return () => {
      ask = undefined;
    };
  }, []);

  const question = asked[0];
  const settle = (yes: boolean) => {
    question?.answer(yes);
    setAsked((before) => before.slice(1));
  };
  return (
    <Dialog open={!!question} isQuestion title={question?.title} onClose={() => settle(false)}>
      {question?.text && <DialogQuestion>{question.text}</DialogQuestion>}
      <DialogButtons>
        <Button size="large" onClick={() => settle(false)}>
          {question?.reject}
        </Button>
        <Button size="large" kind={question?.danger ? 'danger' : 'primary'} onClick={() => settle(true)}>
          {question?.accept}
        </Button>
      </DialogButtons>
    </Dialog>
  );
}
