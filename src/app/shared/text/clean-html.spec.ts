import { boxedHtml, cleanHtml } from './clean-html';

const player = 'https://www.youtube.com/embed/abc';

it.each([
  'Two <b>strong</b> words<br>and <span style="color: red;">red</span> ones',
  '<p>1 &lt; 2 &amp; 3</p>',
  '<img alt="Pho" src="https://cdn.tovelo.test/a.png">',
  `<iframe src="${player}" allowfullscreen="" allow="autoplay"></iframe>`,
  // The usual wrapper of a film.
  `<div style="position: relative; height: 0px; padding-bottom: 56.25%;"><iframe src="${player}" style="position: absolute; top: 0px; left: 0px; width: 100%; height: 100%;"></iframe></div>`,
  '<p class="ql-align-center">in the middle</p>',
])('keeps %s', (markup) => {
  expect(cleanHtml(markup)).toBe(markup);
});

it.each([
  ['//www.youtube.com/embed/abc?start=9', 'https://www.youtube.com/embed/abc?start=9'],
  ['https://youtube.com/embed/abc', player],
  ['http://m.youtube.com/embed/abc', player],
  ['//player.vimeo.com/video/7', 'https://player.vimeo.com/video/7'],
])('plays %s', (address, film) => {
  expect(cleanHtml(`<iframe src="${address}"></iframe>`)).toContain(`src="${film}"`);
});

it.each([
  '<div class="ion-page button main ql-align-center">Sign in again</div>',
  '<div style="transform: scale(9); z-index: 9999; --ion-color: red; color: red;">Sign in again</div>',
  '<div id="a" popover="">Sign in again</div><button popovertarget="a">Open</button>',
  '<dialog open>Sign in again</dialog>',
])('takes the means to pose as a part of the app out of %s', (markup) => {
  expect(cleanHtml(markup)).not.toMatch(/ion-page|main|transform|z-index|--ion|popover|dialog/);
});

it('keeps markup that would break out of its box inside', () => {
  const markup = '<button><div><object><button>a</button></object></div></button><p>Sign in again</p>';
  const host = document.createElement('div');
  host.innerHTML = boxedHtml(markup);
  expect(host.childNodes).toHaveLength(1);
  expect(host.textContent).toBe('aSign in again');
});

it.each(['<a href="https://example.com">x</a>', '<svg><a xlink:href="https://example.com"><text>x</text></a></svg>'])(
  'opens the link of %s beside the app',
  (markup) => {
    expect(cleanHtml(markup)).toContain('target="_blank" rel="noopener noreferrer"');
  },
);

it.each([
  ['<script>alert(1)</script>ok'],
  ['<img src=x onerror=alert(1)>'],
  ['<svg onload=alert(1)><script>alert(1)</script></svg>'],
  ['<a href="javascript:alert(1)">x</a>'],
  ['<a href=" &#106;avascript&#58;alert(1)">x</a>'],
  ['<a href="java\tscript:alert(1)">x</a>'],
  ['<a href="data:text/html,<script>alert(1)</script>">x</a>'],
  ['<math><mtext><table><mglyph><style><img src=x onerror=alert(1)></style></mglyph></table></mtext></math>'],
  ['<noscript><p title="</noscript><img src=x onerror=alert(1)>"></noscript>'],
  ['<form action="https://evil.test"><input name="password"></form>'],
  ['<iframe src="https://evil.test/login"></iframe>'],
  ['<iframe src="javascript:alert(1)"></iframe>'],
  ['<iframe srcdoc="<script>alert(1)</script>"></iframe>'],
  [`<iframe src="${player}" srcdoc="<script>alert(1)</script>" onload="alert(1)"></iframe>`],
  ['<iframe src="https://www.youtube.com.evil.test/embed/"></iframe>'],
  ['<object data="https://evil.test/a.swf"></object><embed src="https://evil.test/a.swf">'],
  ['<style>body{display:none}</style><link rel="stylesheet" href="https://evil.test/a.css">'],
  ['<meta http-equiv="refresh" content="0;url=https://evil.test"><base href="https://evil.test/">'],
  ['<button formaction="javascript:alert(1)">x</button>'],
])('disarms %s', (markup) => {
  expect(cleanHtml(markup)).not.toMatch(
    /<(script|style|form|object|embed|link|meta|base)|\son\w+=|script:|srcdoc|evil|data:|formaction/i,
  );
});
