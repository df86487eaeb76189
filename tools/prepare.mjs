// node tools/prepare.mjs app|gallery|browsers: what the journeys need, in a process of its own beside other work.
import { browser, built, webkit } from './common.mjs';

const brought = {
  app: () => built(),
  gallery: () => built('gallery'),
  browsers: () => [browser(), webkit()],
};
brought[process.argv[2]]();
